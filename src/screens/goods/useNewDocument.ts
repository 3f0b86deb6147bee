import { onScopeDispose, ref, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useDevice } from '@/core/device/useDevice'
import { ApplicationError } from '@/core/errors'
import { money } from '@/core/format/money'
import { dateFormat } from '@/core/format/utc'
import { isRefusal } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { DoneBefore } from '@/core/once'
import { useIsHere } from '@/core/router/leaving'
import { canOpen } from '@/core/router/router'
import { goUp } from '@/core/router/trail'
import { useCafeStore } from '@/domain/cafe/store'
import type { EnteredDocument, FoundEntry } from '@/domain/goods/documents'
import type { DocumentKind, GoodsLine, SupplyPosition } from '@/domain/goods/records'
import { placeOf, tellBooked, useTouches } from '@/domain/goods/places'
import { useGoodsStore } from '@/domain/goods/store'
import { editPageOf, journal, pageOf } from './documentPages'
import { goodsMessages } from './messages'
import { newDocument } from './newDocument'
import { useFinish } from './useFinish'

interface Entry<D extends EnteredDocument> {
  /** All but the lines, as the form holds it. */
  heading: Omit<D, 'lines'> & { date?: string }
  lines: () => readonly SupplyPosition[]
  documentOf: () => D
  sum: { readonly value: number }
  /** A supply is known by whom it comes from. */
  names?: { readonly value: { supplier: string } }
}

/** What a booked supply lets one change beside its lines. */
const editable = { comment: '', balanceId: 0 }

/**
 * A new document on its way through its wizard. An invoice brings goods that have to be made
 * elsewhere first, and an hour's typing outlives a reload: what was entered stays on the device
 * until it is booked or given up.
 */
export function useNewDocument<D extends EnteredDocument>(
  kind: DocumentKind,
  { heading, lines, documentOf, sum, names: chosen }: Entry<D>,
) {
  const { t } = useMessages(goodsMessages)
  const { phone } = useDevice()
  const { cafe } = useCafeStore()
  const goods = useGoodsStore()
  const router = useRouter()
  const isHere = useIsHere()
  const { path } = useRoute()
  const place = placeOf<D>(path)
  /** What it was booked as. Its page may fail to open: the next press only goes there. */
  let heard: FoundEntry | undefined
  let goneOnWith = ''

  const found = place.read()
  const step = ref(found?.step ?? 1)
  /** As it was sent first, and not refused. */
  let sent = found?.sent
  const { date: now } = heading
  if (found) layOver(found.document)
  /** The time that it has by itself: its user may choose another. */
  let { date: ownDate } = heading
  const isDated = () => found?.isDated || heading.date !== ownDate
  renewDate(now)

  /** The goods come fresh from the server; only what was entered is laid over them. */
  function layOver({ lines: entered, ...own }: D) {
    Object.assign(heading, own)
    const byStock = new Map(lines().map((line) => [line.stockId, line]))
    for (const line of entered) {
      const target = byStock.get(line.stockId)
      if (target) Object.assign(target, line, { checked: true })
    }
    const left = new Set(documentOf().lines.map(({ stockId }) => stockId))
    tellGone(
      entered.flatMap(({ stockId }, at) =>
        left.has(stockId) ? [] : found?.names[at] || `№ ${stockId}`,
      ),
    )
    const begun = heading.date && dateFormat(heading.date, 'DD.MM.YYYY HH:mm')
    const name = [t(kind), begun, chosen?.value.supplier].filter(Boolean).join(', ')
    goneOnWith = t(phone.value ? 'goneOnWithOnPhone' : 'goneOnWith', { name })
    notify.info(goneOnWith, 10_000)
  }

  function tellGone(names: readonly string[]) {
    if (names.length) notify.danger(t('goodsGone', { names: names.join(', ') }), 30_000)
  }

  /**
   * Goods that have come today are booked today, whenever the typing began. What was sent may be
   * booked, and is to be found as it was.
   */
  function renewDate(now = newDocument().date.slice(0, heading.date?.length)) {
    if (!heading.date || isDated() || sent) return
    const [begun, today] = [heading.date, now].map((date) => dateFormat(date, 'DD.MM.YYYY'))
    if (begun === today) return
    heading.date = ownDate = now
    notify.info(t('datedToday', { begun: begun!, today: today! }), 15_000)
  }
  // A window may stand open overnight.
  watch(step, () => renewDate())

  function keep() {
    const document = documentOf()
    const names = namesOf(document.lines)
    const booked = place.read()?.booked
    place.write({ document, sent, step: step.value, names, isDated: isDated(), booked })
  }
  const stopKeeping = watch([step, documentOf], keep)
  // It speaks of this page's buttons.
  onScopeDispose(() => notify.takeBack(goneOnWith))
  useTouches(place)

  function namesOf(some: readonly GoodsLine[]) {
    const names = new Map(lines().map(({ stockId, stockName }) => [stockId, stockName]))
    return some.map(({ stockId }) => names.get(stockId) ?? '')
  }

  function drop() {
    stopKeeping()
    place.write(undefined)
    // Behind other notices it would come back for a document that is booked.
    notify.takeBack(goneOnWith)
  }
  const { isBusy, finishing } = useFinish(() => `${t(kind)}, ${money(sum.value)}`, drop)

  /** Somebody else may have taken the goods: what is there now tells why. */
  async function renewRemains() {
    await goods.get(cafe.id)
    const fresh = new Map(goods.stockPosition.map((one) => [one.id, one.departmentAmount]))
    for (const line of lines()) line.departmentAmount = fresh.get(line.stockId) ?? []
  }

  /** Goods that were removed in another window are in no list any more. */
  function leaveOutGone(): boolean {
    const there = new Set(goods.stockPosition.map(({ id }) => id))
    const gone = documentOf().lines.filter(({ stockId }) => !there.has(stockId))
    tellGone(namesOf(gone))
    for (const line of lines()) {
      if (!there.has(line.stockId)) Object.assign(line, { checked: false, amount: null })
    }
    return gone.length > 0
  }

  /** What was changed since it was sent first, as the user knows it. */
  function changesIn(document: D, canEdit: boolean): string[] {
    const isIn = (some: readonly GoodsLine[], line: GoodsLine) =>
      some.some((one) => isEqual(one, line))
    const [was, is] = [sent?.lines ?? [], document.lines]
    const changed = [...was.filter((one) => !isIn(is, one)), ...is.filter((one) => !isIn(was, one))]
    const headingOf = (one?: D) => ({ ...one, lines: [], ...(canEdit && editable) })
    const isHeadingSame = isEqual(headingOf(sent), headingOf(document))
    return [
      ...new Set(canEdit ? [] : namesOf(changed)),
      ...(isHeadingSame ? [] : [t('information')]),
    ]
  }

  /** It stands in the journal as it was sent first. What was changed since goes on where it can. */
  async function showBooked(entry: FoundEntry) {
    const editing = editPageOf(entry)
    const page = editing ?? pageOf(entry)
    const document = documentOf()
    const names = changesIn(document, editing !== undefined).join(', ')
    if (names) notify.danger(t('notTakenOver', { names }), Infinity)
    if (editing) {
      placeOf<D>(router.resolve(editing).path).write({ document, step: 3, names: [] })
    }
    drop()
    if (isHere()) await (canOpen(page.name) ? router.replace(page) : goUp(journal))
  }

  /** The server has answered: what was sent is open no more. */
  function settle() {
    sent = undefined
    keep()
  }

  return {
    step,
    isBusy,
    finishing,
    isBegun: found !== undefined,
    /** A press before this one had no answer. */
    isSent: () => sent !== undefined,
    drop,
    async book<T>(
      send: (cafeId: number, document: D) => Promise<T>,
    ): Promise<Awaited<T> | undefined> {
      try {
        const booked = heard ?? place.read()?.booked
        if (booked && isEqual(documentOf(), sent)) return undefined
        if (booked) throw new DoneBefore(booked)
        renewDate()
        if (!sent && leaveOutGone()) throw new ApplicationError('goods have gone')
        sent ??= documentOf()
        keep()
        const answer = await send(cafe.id, documentOf())
        settle()
        return answer
      } catch (failure) {
        if (isRefusal(failure)) {
          settle()
          await renewRemains().catch(console.warn)
        }
        const row = failure instanceof DoneBefore ? (failure.row as FoundEntry) : undefined
        if (row) tellBooked(path, row)
        // Another document than this one: it has been told of, and the next press books this one.
        if (row?._id === heading._id) {
          heard = row
          await showBooked(row)
        }
        throw failure
      }
    },
  }
}
