import { ref } from 'vue'
import { useRouter, type RouteLocationRaw } from 'vue-router'
import { isRefusal } from '@/core/http/exchange'
import { mergeChanges } from '@/core/mergeChanges'
import { DoneBefore } from '@/core/once'
import { copyOf } from '@/core/records'
import { holdForm, useIsHere } from '@/core/router/leaving'
import { pageVisit } from '@/core/router/trail'
import { sameValue } from '@/core/values'
import { useBusy } from '@/ui/form/useBusy'
import { useDraft, type DraftOptions } from './useDraft'

export interface CardOptions<T extends object> {
  isNew: boolean
  /** The stored record. An address that names none leads back to the list. */
  record: () => T | undefined
  /** What a new record begins with. */
  make: () => T
  /** The record goes out whole; `before` is the one that the server holds now. */
  save: (record: T, before: T | undefined) => Promise<unknown>
  remove?: (record: T) => Promise<unknown>
  /** The record as the server holds it now, where the load of the section around doesn't bring it. */
  reread?: () => Promise<T | undefined>
  /** Whether a record can be saved: else the button is off. Asked of what is sent, too, which holds others' changes. */
  isValid?: (record: T) => boolean
  /** In place of `mergeChanges`, where fields only make sense together. */
  merge?: DraftOptions<T>['merge']
  /** What tells that a save has arrived, where not all that is sent does. */
  hasArrived?: DraftOptions<T>['hasArrived']
  /** The page of a record that the server holds; none when the caller has opened it himself. */
  cardOf?: (row: { id: number }) => RouteLocationRaw | undefined
  /** Where the card leads when it is done: up to the list. */
  leave: () => unknown
  /** The card stays open after a save, and shows what was saved. */
  staysOpen?: boolean
}

/** What was typed over a new record that turned out to be stored: its own card takes it over. */
let handedOver: { id: number; visit: number; sent: object; edited: object } | undefined

/**
 * One record on its own page: read, or edited on a copy. The stored record changes only with the
 * server's answer, so "cancel" has nothing to take back.
 */
export function useCard<T extends object>(options: CardOptions<T>) {
  const { isBusy, guarded } = useBusy()
  const { isNew } = options
  const router = useRouter()
  const isHere = useIsHere()
  /** Whoever has gone on isn't called back. */
  const leave = () => (isHere() ? options.leave() : undefined)
  const isEditing = ref(isNew)
  const isMissing = !isNew && !options.record()
  if (isMissing) void options.leave()

  const {
    draft,
    begin,
    isChanged,
    letGo,
    follow,
    renewSection,
    save: send,
  } = useDraft<T>({
    stored: () => (isNew ? undefined : options.record()),
    make: options.make,
    reread: options.reread,
    send: options.save,
    isValid: options.isValid,
    merge: options.merge,
    hasArrived: options.hasArrived,
  })
  holdForm(() => isEditing.value && isChanged())
  let sent: T | undefined
  /** Nobody knows whether the last save has arrived. */
  let isUnsure = false

  const { id } = (options.record() ?? {}) as { id?: unknown }
  if (handedOver?.visit === pageVisit() && !isNew && sameValue(id, handedOver.id)) {
    const { sent, edited } = handedOver as unknown as { sent: T; edited: T }
    begin((stored) => mergeChanges(sent, edited, stored))
    isEditing.value = true
    handedOver = undefined
  }

  function edit() {
    begin()
    isEditing.value = true
  }

  /** A new record is given up with its card; one that has gone meanwhile has none. */
  function cancel() {
    if (isNew || !options.record()) {
      letGo()
      return options.leave()
    }
    begin()
    isEditing.value = false
    if (isUnsure) void renewSection().then(() => isEditing.value || begin())
    isUnsure = false
  }

  const save = guarded(async () => {
    const edited = copyOf(draft.value)
    try {
      if (!(await send())) return
    } catch (failure) {
      // The notice says why, and what was typed stays.
      console.warn(failure)
      if (failure instanceof DoneBefore && options.cardOf && sent && isHere()) {
        await renewSection()
        const row = failure.row as { id: number }
        const place = options.cardOf(row)
        // Only the card that opens next takes it over, and none where a right is missing.
        handedOver = { id: row.id, visit: pageVisit() + (place ? 1 : 0), sent, edited }
        letGo()
        if (place) await router.replace(place)
      }
      sent = edited
      isUnsure = !isRefusal(failure)
      return
    }
    if (!options.staysOpen) return leave()
    begin()
    isEditing.value = false
  })

  /** For a question's action: a refusal leaves it open. */
  async function remove() {
    try {
      await options.remove?.(copyOf(draft.value))
    } catch (failure) {
      void renewSection()
      throw failure
    }
    letGo()
    void leave()
  }

  return {
    draft,
    isNew,
    isMissing,
    isEditing,
    isBusy,
    isChanged,
    isValid: () => options.isValid?.(draft.value) !== false,
    /** Whether the card says what is missing: a new record is left in peace until it is begun. */
    isMarked: () => isEditing.value && (!isNew || isChanged()),
    letGo,
    follow,
    edit,
    cancel,
    save,
    remove,
  }
}

export type Card<T extends object> = ReturnType<typeof useCard<T>>
