import { computed, ref, type Ref } from 'vue'
import { useBusy } from '@/ui/form/useBusy'
import { copyOf } from '@/core/records'

/**
 * A form over a setting that the cafe shares and this device may hold a copy of its own of. Each has
 * its own draft, so that a look at the other one costs nothing that was typed.
 */
export function useDeviceCopy<T extends object>(
  inForce: T,
  isOwn: boolean,
  loadShared: () => T | Promise<T>,
) {
  const { isBusy, guarded } = useBusy()
  const draft = ref(copyOf(inForce)) as Ref<T>
  const isOnDeviceOnly = ref(isOwn)
  let other: T | undefined

  const change = guarded(async (isOnly: boolean) => {
    try {
      // A device without a copy begins with what the form shows.
      const next = other ?? copyOf(isOnly ? draft.value : await loadShared())
      other = draft.value
      draft.value = next
      isOnDeviceOnly.value = isOnly
    } catch (failure) {
      // The notice says why, and the switch stays where it was.
      console.warn(failure)
    }
  })

  return {
    draft,
    isChanging: isBusy,
    isOnDeviceOnly: computed({
      get: () => isOnDeviceOnly.value,
      set: (value) => void change(value),
    }),
    /** After a save the other draft is out of date. */
    forgetOther: () => void (other = undefined),
  }
}
