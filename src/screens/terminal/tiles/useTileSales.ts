import { computed, ref } from 'vue'
import { sumOf } from '@/core/format/money'
import { sameValue } from '@/core/values'
import type { Id } from '@/domain/terminal/records'
import type { SellingGroupBy } from '@/domain/terminal/saleLines'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import type { PickedPosition } from './PriceItem.vue'
import { receiptToJoin, saleTarget } from '@/domain/terminal/saleTarget'

/** What is sold on a tile and who sits at it. */
export function useTileSales(tileId: number) {
  const terminal = useTerminalStore()
  const { guarded } = useBusy()
  const groupBy = ref<SellingGroupBy>('CLIENTS')

  const isHere = (one: { tileId: Id | null }) => sameValue(one.tileId, tileId)
  const floor = computed(() => ({
    customers: terminal.shownCustomers.filter(isHere),
    receipts: terminal.shownReceipts.filter(isHere),
  }))
  const sum = computed(() =>
    sumOf(
      floor.value.receipts.flatMap(({ id }) => terminal.linesOfReceipt(id)),
      (line) => line.amount,
    ),
  )

  const addPosition = ({ item, amountInPercent }: PickedPosition) =>
    terminal.addPosition({
      ...saleTarget(floor.value, terminal, groupBy.value),
      tileId,
      menuId: item.id,
      quantity: 1,
      quantityInPercent: amountInPercent || 100,
    })

  /** Without a client somebody unknown sits down; a selected guest nobody knows becomes the client. */
  const addCustomer = guarded((clientId: number | null = null) => {
    const chosen = terminal.selectedCustomerCard
    if (chosen && !chosen.clientId && clientId) {
      return terminal.customerIdent({ customerUid: chosen.uid, clientId })
    }
    const receiptId = receiptToJoin(floor.value, terminal, groupBy.value)
    return terminal.addCustomer({ tileId, clientId, receiptId })
  })

  const relocateCustomer = guarded((customerUid: string) =>
    terminal.customerRelocate({ tileId, customerUid }),
  )

  return { sum, groupBy, addPosition, addCustomer, relocateCustomer }
}
