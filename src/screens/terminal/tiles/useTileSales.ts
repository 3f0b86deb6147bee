import { computed, ref } from 'vue'
import { sumOf } from '@/core/format/money'
import { sameValue } from '@/core/values'
import type { Id } from '@/domain/terminal/records'
import type { SellingGroupBy } from '@/domain/terminal/saleLines'
import { useTerminalStore } from '@/domain/terminal/store'
import type { PickedPosition } from './PriceItem.vue'
import { receiptToJoin, saleTarget } from '@/domain/terminal/selling/saleTarget'
import { receiptName } from '../floor/receiptName'
import { nameWithBracelet } from '../reception/bracelets'

/** What is sold on a tile and who sits at it. */
export function useTileSales(tileId: number) {
  const terminal = useTerminalStore()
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

  const target = computed(() => saleTarget(floor.value, terminal, groupBy.value))
  /** Who gets what is sold next; of one guest there is no doubt. */
  const buyer = computed(() => {
    const { customers, receipts } = floor.value
    const { customerUid, receiptId } = target.value
    if (customers.length < 2 && receipts.length < 2) return ''
    const guest = customers.find(({ uid }) => uid === customerUid)
    if (guest) return nameWithBracelet(guest)
    return receiptId ? receiptName({ id: receiptId }) : ''
  })

  const addPosition = ({ item, amountInPercent }: PickedPosition) =>
    terminal.addPosition({
      ...target.value,
      tileId,
      menuId: item.id,
      quantity: 1,
      quantityInPercent: amountInPercent || 100,
    })

  /** Guests who are being told who they are, each with his client: nobody else takes their place. */
  const identified = new Map<string, number>()
  async function identify(customerUid: string, clientId: number) {
    identified.set(customerUid, clientId)
    try {
      await terminal.customerIdent({ customerUid, clientId })
    } finally {
      identified.delete(customerUid)
    }
  }

  /**
   * Each press counts, also while another guest is on his way. Without a client somebody unknown
   * sits down; a selected guest nobody knows becomes the client.
   */
  async function addCustomer(clientId: number | null = null) {
    if (clientId && [...identified.values()].includes(clientId)) return
    const chosen = terminal.selectedCustomerCard
    if (chosen && !chosen.clientId && clientId && !identified.has(chosen.uid)) {
      return identify(chosen.uid, clientId)
    }
    const receiptId = receiptToJoin(floor.value, terminal, groupBy.value)
    return terminal.addCustomer({ tileId, clientId, receiptId })
  }

  const relocateCustomer = (customerUid: string) =>
    terminal.customerRelocate({ tileId, customerUid })

  return { sum, groupBy, buyer, addPosition, addCustomer, relocateCustomer }
}
