import { ref, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { money } from '@/core/format/money'
import { quantity } from '@/core/format/quantity'
import { useMessages } from '@/core/i18n/messages'
import { holds, isEqual } from '@/core/mergeChanges'
import { holdForm } from '@/core/router/leaving'
import { useCafeStore } from '@/domain/cafe/store'
import { placeOf } from '@/domain/goods/places'
import { lineBody, priceText, type PricedLine, type SupplyDetail } from '@/domain/goods/records'
import { getSupplyDetail, updateReceipt } from '@/domain/goods/service'
import { changesOf, takeChanges } from '@/domain/goods/supplyChanges'
import { goodsMessages } from './messages'
import { useFinish } from './useFinish'
import type { useSupply } from './useSupply'

/** What somebody else has changed while the supply was edited here. */
interface ShownChange {
  name: string
  before: string
  now: string
}

/** A booked supply that is changed: all its lines are sent, with whatever others have made of it. */
export function useSupplyChange(
  booked: SupplyDetail,
  { heading, lines, chosen, sum, documentOf }: ReturnType<typeof useSupply>,
) {
  const { t } = useMessages(goodsMessages)
  const { cafe } = useCafeStore()
  const begun = documentOf()
  const letGo = holdForm(() => !isEqual(documentOf(), begun))

  /** It was typed before anybody knew that the supply is booked: all of it is as it should be. */
  const place = placeOf<typeof begun>(useRoute().path)
  const typed = place.read()
  if (typed) layOver(typed.document)
  place.write(undefined)

  function layOver({ balanceId, comment, lines: entered }: typeof begun) {
    Object.assign(heading, { balanceId, comment })
    for (const line of lines) {
      const own = entered.find(({ stockId }) => stockId === line.stockId)
      Object.assign(line, own, { checked: own !== undefined })
    }
  }

  let known = booked
  /** What went out without an answer may have arrived, and is nobody else's change. */
  let sent: object | undefined
  const others = shallowRef<readonly ShownChange[]>([])

  const figures = (line: PricedLine | undefined, unit: string) =>
    line
      ? `${quantity(line.amount)} × ${quantity(line.packaging)} ${unit}, ${priceText(line.price ?? 0)}`
      : '-'

  function take(now: SupplyDetail) {
    const changes = changesOf(known, now)
    takeChanges(lines, changes)
    const news = [...changes.values()].map(({ stockName, unitName, ...line }) => ({
      name: stockName,
      before: figures(line.before, unitName),
      now: figures(line.now, unitName),
    }))
    const tell = (name: string, before: string, after: string) =>
      news.push({ name, before: before || '-', now: after || '-' })
    if (known.financeId !== now.financeId) {
      tell(t('writeoffFrom'), known.accountName, now.accountName)
    }
    if (known.comment !== now.comment) tell(t('comment'), known.comment, now.comment)
    others.value = news
    if (heading.balanceId === known.financeId) heading.balanceId = now.financeId
    if (heading.comment === known.comment) heading.comment = now.comment
    known = now
  }

  /** Fails once when somebody else has changed the supply, so that the question can say what. */
  async function save() {
    const now = await getSupplyDetail(cafe.id, booked.id)
    const isMine = sent !== undefined && holds(now, sent)
    if (!isEqual(now, known) && !isMine) {
      take(now)
      throw new Error('The supply has changed')
    }
    known = now
    const { balanceId, comment, lines } = documentOf()
    sent = { financeId: balanceId, comment, items: lines }
    const data = chosen.value.map(lineBody)
    await updateReceipt(cafe.id, { supplyId: booked.id, data, balanceId, comment })
  }

  return {
    step: ref(typed?.step ?? 1),
    isBegun: typed !== undefined,
    drop: letGo,
    ...useFinish(() => `${t('supply')}, ${money(sum.value)}`, letGo),
    others,
    save,
  }
}
