import { computed, ref, type Ref } from 'vue'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import { holdForm } from '@/core/router/leaving'

/**
 * A form over a setting that the cafe shares and this device may hold a copy of its own of. Each has
 * its own draft, so that a look at the other one costs nothing that was typed.
 */
export function useDeviceCopy<T extends object>(
  shared: { draft: Ref<T>; begin: () => void },
  own: T | null | undefined,
) {
  const isOnDeviceOnly = ref(Boolean(own))
  const copy = ref(own && copyOf(own)) as Ref<T | null | undefined>
  let kept = copyOf(own)

  const isCopyChanged = () => !isEqual(copyOf(copy.value), kept)
  holdForm(
    () => isOnDeviceOnly.value !== Boolean(kept) || (isOnDeviceOnly.value && isCopyChanged()),
  )

  return {
    draft: computed({
      get: () => (isOnDeviceOnly.value ? copy.value! : shared.draft.value),
      set: (value) => void ((isOnDeviceOnly.value ? copy : shared.draft).value = value),
    }),
    isOnDeviceOnly: computed({
      get: () => isOnDeviceOnly.value,
      set(isOnly) {
        // A device without a copy begins with what the form shows.
        if (isOnly) copy.value ??= copyOf(shared.draft.value)
        isOnDeviceOnly.value = isOnly
      },
    }),
    /** After a save the other draft is out of date. */
    forgetOther() {
      if (isOnDeviceOnly.value) shared.begin()
      else copy.value = undefined
      kept = copyOf(copy.value)
    },
  }
}
