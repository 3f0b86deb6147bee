import { ref, watch } from 'vue'
import { useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { dateFormat } from '@/core/format/utc'
import { isRefusal } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { onDevice } from '@/core/onDevice'
import { DoneBefore } from '@/core/once'
import { useIsHere } from '@/core/router/leaving'
import { canOpen } from '@/core/router/router'
import { goUp } from '@/core/router/trail'
import { useUserStore } from '@/core/session/user'
import { useCafeStore } from '@/domain/cafe/store'
import type { EnteredDocument, FoundEntry } from '@/domain/goods/documents'
import type { SupplyPosition } from '@/domain/goods/records'
import { useGoodsStore } from '@/domain/goods/store'
import { journal, pageOf } from './documentPages'
import { goodsMessages } from './messages'
import { useFinish } from './useFinish'

/** What windows side by side know of each other: the entries, and which document was booked last. */
interface Kept<D> {
  step: number
  document?: D
  /** What its goods are called: those that have gone since are still to be named. */
  names?: string[]
  /** The user has chosen another time than that at which he began. */
  isDated?: boolean
  bookedId?: string
}

interface Entry<D extends EnteredDocument> {
  /** All but the lines, as the form holds it. */
  heading: Omit<D, 'lines'> & { date?: string }
  lines: () => readonly SupplyPosition[]
  documentOf: () => D
}

/**
 * A new document on its way through its wizard. An invoice brings goods that have to be made
 * elsewhere first, and an hour's typing outlives a reload: what was entered stays on the device
 * until it is booked or given up.
 */
export function useNewDocument<D extends EnteredDocument>(
  kind: string,
  { heading, lines, documentOf }: Entry<D>,
) {
  const { t } = useMessages(goodsMessages)
  const { cafe } = useCafeStore()
  const goods = useGoodsStore()
  const router = useRouter()
  const isHere = useIsHere()
  const kept = onDevice<Kept<D>>(kind, useUserStore().user?.userId ?? '', cafe.id)
  const isBooked = () => kept.read()?.bookedId === heading._id

  const found = kept.read()
  const step = ref(found?.step ?? 1)
  if (found?.document) layOver(found.document)

  /** The goods come fresh from the server; only what was entered is laid over them. */
  function layOver({ lines: entered, ...own }: D) {
    const { date } = heading
    Object.assign(heading, own)
    const byStock = new Map(lines().map((line) => [line.stockId, line]))
    for (const line of entered) {
      const target = byStock.get(line.stockId)
      if (target) Object.assign(target, line, { checked: true })
    }
    const left = new Set(documentOf().lines.map(({ stockId }) => stockId))
    const gone = entered.flatMap(({ stockId }, at) =>
      left.has(stockId) ? [] : found?.names?.[at] || `№ ${stockId}`,
    )
    if (gone.length) notify.danger(t('goodsGone', { names: gone.join(', ') }), 30_000)
    if (date && !found?.isDated) renewDate(date)
  }

  /** Goods that have come today are booked today, whenever the typing began. */
  function renewDate(now: string) {
    const [begun, today] = [heading.date, now].map((date) => dateFormat(date, 'DD.MM.YYYY'))
    heading.date = now
    if (begun !== today) notify.info(t('datedToday', { begun: begun!, today: today! }), 15_000)
  }

  const { date: openedWith } = heading
  const stopKeeping = watch(
    () => ({ step: step.value, document: documentOf() }),
    (entered) => {
      const bookedId = kept.read()?.bookedId
      if (bookedId === heading._id) return
      const names = new Map(lines().map(({ stockId, stockName }) => [stockId, stockName]))
      kept.write({
        ...entered,
        names: entered.document.lines.map(({ stockId }) => names.get(stockId) ?? ''),
        isDated: found?.isDated || heading.date !== openedWith,
        bookedId,
      })
    },
  )
  /** What is given up here may stand in another window, too, and be booked there yet. */
  function drop(bookedId = kept.read()?.bookedId) {
    stopKeeping()
    kept.write({ step: 1, bookedId })
  }
  const end = () => drop(heading._id)
  const { isBusy, finishing } = useFinish(end)

  /** Somebody else may have taken the goods: what is there now tells why. */
  async function renewRemains() {
    await goods.get(cafe.id)
    const fresh = new Map(goods.stockPosition.map((one) => [one.id, one.departmentAmount]))
    for (const line of lines()) line.departmentAmount = fresh.get(line.stockId) ?? []
  }

  /** This document stands in the journal as it was before its last changes. */
  async function showBooked(entry: FoundEntry) {
    end()
    const page = pageOf(entry)
    if (isHere()) await (canOpen(page.name) ? router.replace(page) : goUp(journal))
  }

  return {
    step,
    isBusy,
    finishing,
    isBegun: found?.document !== undefined,
    drop: () => drop(),
    async book<T>(
      send: (cafeId: number, document: D) => Promise<T>,
    ): Promise<Awaited<T> | undefined> {
      if (isBooked()) return void notify.info(t('bookedElsewhere'), 10_000)
      try {
        return await send(cafe.id, documentOf())
      } catch (failure) {
        if (isRefusal(failure)) await renewRemains().catch(console.warn)
        const row = failure instanceof DoneBefore ? (failure.row as FoundEntry) : undefined
        // Another document than this one: it has been told of, and the next press books this one.
        if (row && row._id === heading._id) await showBooked(row)
        throw failure
      }
    },
  }
}
