import { ref } from 'vue'
import { holds, isEqual } from '@/core/mergeChanges'
import { holdForm } from '@/core/router/leaving'
import { useCafeStore } from '@/domain/cafe/store'
import { lineBody, type SupplyDetail } from '@/domain/goods/records'
import { getSupplyDetail, updateReceipt } from '@/domain/goods/service'
import { useFinish } from './useFinish'
import type { useSupply } from './useSupply'

/** A booked supply that is changed: all its lines are sent, over whatever others have made of it. */
export function useSupplyChange(
  booked: SupplyDetail,
  { chosen, documentOf }: ReturnType<typeof useSupply>,
) {
  const { cafe } = useCafeStore()
  const begun = documentOf()
  const letGo = holdForm(() => !isEqual(documentOf(), begun))

  let known = booked
  /** What went out without an answer may have arrived, and is nobody else's change. */
  let sent: object | undefined
  const isOutdated = ref(false)

  /** Fails once when somebody else has changed the supply, so that the question can say so. */
  async function save() {
    const now = await getSupplyDetail(cafe.id, booked.id)
    isOutdated.value = !isEqual(now, known) && !(sent && holds(now, sent))
    known = now
    if (isOutdated.value) throw new Error('The supply has changed')
    const { balanceId, comment, lines } = documentOf()
    sent = { financeId: balanceId, comment, items: lines }
    const data = chosen.value.map(lineBody)
    await updateReceipt(cafe.id, { supplyId: booked.id, data, balanceId, comment })
  }

  return { step: ref(1), isBegun: false, drop: letGo, ...useFinish(letGo), isOutdated, save }
}
