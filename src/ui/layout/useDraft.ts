import { inject, provide, ref, shallowRef, type InjectionKey, type Ref } from 'vue'
import { notify } from '@/core/device/notify'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { tellFailure } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { hasArrived, isEqual, mergeChanges, type Clash } from '@/core/mergeChanges'
import { sure } from '@/core/sure'
import { copyOf } from '@/core/records'
import { sameValue } from '@/core/values'
import { isBegunKey, recordFieldsKey, type FormField } from '@/ui/form/useField'

/** Reads the records of the section around a page anew. */
export const sectionLoadKey: InjectionKey<(() => Promise<unknown>) | undefined> =
  Symbol('load of the section')

export interface DraftOptions<T extends object> {
  /** The record as the client holds it; none for a new one, or when it has gone. */
  stored: () => T | undefined
  /** What a new record begins with. */
  make: () => T
  /** The record as the server holds it now, where the load of the section around doesn't bring it. */
  reread?: () => Promise<T | undefined>
  /** The record goes out whole; `before` is the one that the server holds. */
  send: (record: T, before: T | undefined) => Promise<unknown>
  /** Asked of what is sent: with somebody else's changes a sound record may be none any more. */
  isValid?: (record: T) => boolean
  /** What tells that a save has arrived, where not all that is sent does. */
  hasArrived?: (fresh: T) => boolean | undefined
  /** In place of `mergeChanges`, where fields only make sense together. */
  merge?: typeof mergeChanges<T>
}

/**
 * A record edited on a copy. A save sends it whole, so it reads the record again before and lays
 * only what was typed over it. What two people have set to different values isn't sent: the user is
 * told, and the next save sends his.
 */
export function useDraft<T extends object>(options: DraftOptions<T>) {
  const { t } = useMessages()
  const { merge = mergeChanges } = options
  const loadSection = inject(sectionLoadKey, undefined)
  const fields = new Set<FormField>()
  provide(recordFieldsKey, {
    add: (field) => fields.add(field),
    remove: (field) => fields.delete(field),
  })

  const draft = ref() as Ref<T>
  let loaded: T | undefined
  /** The draft as it was before anybody typed. */
  const begun = shallowRef() as Ref<T>
  /** What was sent without an answer: it may have arrived. */
  let lost: T | undefined

  function begin(laidOver?: (record: T) => T) {
    loaded = copyOf(options.stored())
    begun.value = copyOf(loaded ?? options.make())
    draft.value = copyOf(laidOver ? laidOver(begun.value) : begun.value)
    lost = undefined
  }
  begin()
  provide(isBegunKey, () => Boolean(loaded) || !isEqual(draft.value, begun.value))

  /** What holds the save back; the next press makes it untrue. */
  let warnings: string[] = []
  function warn(text: string) {
    warnings.push(text)
    notify.danger(text, 10_000)
  }

  async function readAgain(): Promise<T | undefined> {
    if (options.reread) return options.reread()
    await loadSection?.()
    return copyOf(options.stored())
  }

  /** What is to be sent; nothing, when the user has to look at it first. */
  async function withOthersChanges(edited: T): Promise<{ record: T; fresh: T } | undefined> {
    const fresh = await readAgain()
    if (!fresh) return void warn(t('goneMeanwhile'))
    const base = lost && hasArrived(loaded!, lost, fresh) ? lost : loaded!
    const clashes: Clash[] = []
    const record = merge(base, edited, fresh, clashes)
    // From here on the form shows what others have set, and keeps its own, also what is typed by now.
    loaded = fresh
    begun.value = copyOf(fresh)
    draft.value = copyOf(merge(edited, copyOf(draft.value), record))
    for (const clash of clashes) tell(clash)
    if (clashes.length) return undefined
    if (options.isValid?.(record) !== false) return { record, fresh }
    return void warn(t('notValidMeanwhile'))
  }

  /** Sends a record; one that the server held all of before can't tell whether it has arrived. */
  async function sendSurely(record: T, before: T | undefined): Promise<void> {
    const isThere = (fresh: T) => options.hasArrived?.(fresh) ?? hasArrived(before!, record, fresh)
    async function look() {
      const fresh = await readAgain()
      return fresh && isThere(fresh) ? 'found' : undefined
    }
    const canTell = before && !isThere(before)
    const end = await sure(() => options.send(record, before), canTell ? look : undefined)
    if (end === 'found') notify.info(t('changesSaved'))
  }

  function tell({ mine, theirs }: Clash) {
    const alike = [...fields].filter((field) => sameValue(field.value(), mine))
    const [field] = alike
    const name = alike.length === 1 ? field!.name() : undefined
    const value = field?.textOf?.(theirs) || textOf(theirs)
    warn(t(name ? 'clashNamed' : 'clashUnnamed', { name: name ?? '', value }))
  }

  function textOf(value: unknown): string {
    if (typeof value === 'boolean') return t(value ? 'yes' : 'no')
    if (value === null || value === undefined || value === '') return t('clashEmpty')
    return typeof value === 'object' ? '…' : String(value)
  }

  return {
    draft,
    begin,
    /** Whether something was typed that isn't saved. */
    isChanged: () => !isEqual(draft.value, begun.value),
    /** Nothing typed is to be missed any more. */
    letGo: () => void (begun.value = copyOf(draft.value)),
    /** The stored record has changed under an open form: it shows that, and keeps what was typed. */
    follow() {
      const now = copyOf(options.stored())
      const clashes: Clash[] = []
      const next = now && loaded && merge(loaded, copyOf(draft.value), now, clashes)
      // What two have changed differently is told by the next save.
      if (!next || clashes.length) return
      loaded = now
      begun.value = copyOf(now)
      draft.value = copyOf(next)
    },
    /** The section as the server holds it now; a failure takes nothing back. */
    renewSection: async () => void (await loadSection?.().catch(console.warn)),
    /** Resolves with whether it was saved; a failure rejects, and everything stays as typed. */
    async save(): Promise<boolean> {
      const edited = copyOf(draft.value)
      warnings.forEach(notify.takeBack)
      warnings = []
      if (!loaded && options.isValid?.(edited) === false) return false
      const whole = loaded ? await withOthersChanges(edited) : { record: edited, fresh: undefined }
      if (!whole) return false
      const { record, fresh } = whole
      try {
        await sendSurely(record, fresh)
      } catch (failure) {
        lost = loaded && !isRefusal(failure) ? record : undefined
        if (failure instanceof HttpFailure) {
          warnings.push(failure.message)
          tellFailure(failure)
        }
        throw failure
      }
      if (loaded) loaded = copyOf(record)
      begun.value = copyOf(record)
      lost = undefined
      return true
    },
  }
}
