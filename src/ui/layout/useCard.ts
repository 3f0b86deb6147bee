import { onScopeDispose, ref, toRaw, type Ref } from 'vue'
import { mergeChanges } from '@/core/mergeChanges'
import { useBusy } from '@/ui/form/useBusy'

export interface CardOptions<T extends object> {
  isNew: boolean
  /** The stored record. An address that names none leads back to the list. */
  record: () => T | undefined
  /** What a new record begins with. */
  make: () => T
  save: (record: T) => Promise<unknown>
  remove?: (record: T) => Promise<unknown>
  /**
   * The record as the server holds it now. A save sends it whole, so only what the form has changed
   * goes over it; without that answer nothing is sent.
   */
  reread?: () => Promise<T | undefined>
  /** Where the card leads when it is done: back to the list. */
  leave: () => unknown
  /** The card stays open after a save, and shows what was saved. */
  staysOpen?: boolean
}

/**
 * One record on its own page: read, or edited on a copy. The stored record changes only with the
 * server's answer, so "cancel" has nothing to take back.
 */
export function useCard<T extends object>(options: CardOptions<T>) {
  const { isBusy, guarded } = useBusy()
  const { isNew } = options
  let isGone = false
  onScopeDispose(() => (isGone = true))
  /** Whoever has left meanwhile isn't called back. */
  const leave = () => (isGone ? undefined : options.leave())
  const isEditing = ref(isNew)
  let loaded = isNew ? undefined : options.record()
  const isMissing = !isNew && !loaded
  if (isMissing) void options.leave()
  const draft = ref(copyOf(loaded ?? options.make())) as Ref<T>

  function begin() {
    loaded = isNew ? undefined : options.record()
    draft.value = copyOf(loaded ?? options.make())
  }

  function edit() {
    begin()
    isEditing.value = true
  }

  /** A new record is given up with its card. */
  function cancel() {
    if (isNew) return options.leave()
    begin()
    isEditing.value = false
  }

  const save = guarded(async () => {
    try {
      const edited = copyOf(draft.value)
      const fresh = loaded && (await options.reread?.())
      await options.save(loaded && fresh ? mergeChanges(copyOf(loaded), edited, fresh) : edited)
    } catch (failure) {
      // The notice says why, and what was typed stays.
      console.warn(failure)
      return
    }
    if (!options.staysOpen) return leave()
    begin()
    isEditing.value = false
  })

  /** For a question's action: a refusal leaves it open. */
  async function remove() {
    await options.remove?.(copyOf(draft.value))
    void leave()
  }

  return { draft, isNew, isMissing, isEditing, isBusy, edit, cancel, save, remove }
}

export type Card<T extends object> = ReturnType<typeof useCard<T>>

/** Plain data all the way down; files and dates stay what they are. */
export function copyOf<T>(value: T): T {
  const raw = toRaw(value)
  if (Array.isArray(raw)) return raw.map(copyOf) as T
  if (typeof raw !== 'object' || raw === null || Object.getPrototypeOf(raw) !== Object.prototype) {
    return raw
  }
  return Object.fromEntries(Object.entries(raw).map(([key, one]) => [key, copyOf(one)])) as T
}
