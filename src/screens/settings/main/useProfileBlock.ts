import { computed, onBeforeUnmount, ref, shallowRef, watch, type Ref } from 'vue'
import { isEqual, mergeChanges } from '@/core/mergeChanges'
import { useCafeStore } from '@/domain/cafe/store'
import { copyOf } from '@/core/records'

/** Several blocks send fields of one record together, so their saves go out one after the other. */
let last: Promise<unknown> = Promise.resolve()

/**
 * A block of the cafe's profile, edited on a copy. Fields save when they are left and stay open
 * meanwhile: an answer changes only those that nobody has touched since its request, and after a
 * refusal all keep what was typed.
 */
export function useProfileBlock<T extends object>(
  stored: () => T,
  send: (values: T) => Promise<unknown>,
  /** Whether what was typed last may go out when the page is left before its field. */
  isReady: (values: T) => boolean = () => true,
) {
  const store = useCafeStore()
  const cafeId = store.cafe.id
  const form = ref(copyOf(stored())) as Ref<T>
  const known = shallowRef(copyOf(stored()))
  const isSaving = ref(false)
  let tried = known.value

  /** `base` is what the fields held when the stored values were last the same. */
  function follow(base: T) {
    const now = copyOf(stored())
    // What nobody has changed comes back as it is: the fields need a copy of their own.
    form.value = copyOf(mergeChanges(base, copyOf(form.value), now))
    known.value = now
  }
  watch(stored, () => isSaving.value || follow(known.value), { deep: true })

  async function sendChanges(): Promise<boolean> {
    const sent = copyOf(form.value)
    if (isEqual(sent, known.value) || store.cafe.id !== cafeId) return true
    tried = sent
    isSaving.value = true
    try {
      await send(sent)
      follow(sent)
      return true
    } catch (failure) {
      // The notice says why, and the next field that is left sends again.
      console.warn(failure)
      follow(known.value)
      return false
    } finally {
      isSaving.value = false
    }
  }

  /** Resolves with whether the server holds now what the fields have shown. */
  function save(): Promise<boolean> {
    const saving = last.then(sendChanges)
    last = saving
    return saving
  }

  // A field that vanishes with its page was left, too.
  onBeforeUnmount(() => {
    if (isReady(form.value) && !isEqual(form.value, tried)) void save()
  })

  return { form, save, isSaving, isChanged: computed(() => !isEqual(form.value, known.value)) }
}
