import {
  computed,
  onBeforeUnmount,
  provide,
  ref,
  shallowRef,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import { fieldSaved, holdForm } from '@/core/router/leaving'
import type { EditedParts } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import { useDraft, type DraftOptions } from '@/ui/layout/useDraft'

interface BlockOptions<T extends object> {
  /** It has a button that saves; else its fields do it when they are left. */
  hasButton?: boolean
  /** Asked of what the button sends, and of what leaves with the page before its field was left. */
  isReady?: (values: T) => boolean
  merge?: DraftOptions<T>['merge']
}

/** What a block that saves by itself couldn't: there has to be something to press. */
export const unsavedKey: InjectionKey<{ isUnsaved: Ref<boolean>; save: () => unknown }> =
  Symbol('unsaved block')

/** Several blocks send fields of one record together, so their saves go out one after the other. */
let last: Promise<unknown> = Promise.resolve()

/**
 * A block of the cafe's profile, edited on a copy, which goes to the cafe that it was typed in. It
 * can be typed in while it is saved, and shows what other blocks have brought.
 */
export function useProfileBlock<T extends object>(
  /** Its values in the store, or in the profile as it was read again. */
  valuesOf: (profile: EditedParts) => T,
  send: (cafeId: number, values: T, before: T) => Promise<unknown>,
  { hasButton = false, isReady = () => true, merge }: BlockOptions<T> = {},
) {
  const store = useCafeStore()
  const cafeId = store.cafe.id
  const stored = () => valuesOf(store)
  const block = useDraft<T>({
    stored,
    make: stored,
    reread: async () => valuesOf(await store.readToSave(cafeId, !hasButton)),
    send: (values, before) => send(cafeId, values, before!),
    isValid: hasButton ? isReady : undefined,
    merge,
  })
  const { draft: form } = block
  const saves = ref(0)
  const isSaving = computed(() => saves.value > 0)
  /** What wasn't taken isn't sent again with the page's end. */
  const refused = shallowRef<T>()

  // A save reads the profile itself, and lays what was typed over it.
  watch(stored, () => isSaving.value || block.follow(), { deep: true })

  async function sendChanges(): Promise<boolean> {
    if (!hasButton && !block.isChanged()) return true
    // The notice says why it wasn't taken, and what was typed stays.
    const isSaved = await block.save().catch((failure) => void console.warn(failure))
    refused.value = isSaved ? undefined : copyOf(form.value)
    // The server may have put it in a form of its own.
    if (isSaved) block.follow()
    return Boolean(isSaved)
  }

  /** Resolves with whether the server holds now what the fields have shown. */
  function save(): Promise<boolean> {
    saves.value++
    const saving = last.then(sendChanges).finally(() => saves.value--)
    last = saving
    return fieldSaved(saving)
  }

  const isChanged = computed(() => !isSaving.value && block.isChanged())
  if (!hasButton) {
    provide(unsavedKey, { isUnsaved: computed(() => isChanged.value && !!refused.value), save })
  }

  holdForm(block.isChanged)
  // A field that vanishes with its page was left, too.
  onBeforeUnmount(() => {
    const isMeant = !hasButton && isReady(form.value) && !isEqual(copyOf(form.value), refused.value)
    if (isMeant && block.isChanged()) void save()
  })

  return {
    ...block,
    form,
    save,
    isSaving,
    isChanged,
  }
}
