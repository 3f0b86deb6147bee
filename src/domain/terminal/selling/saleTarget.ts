import { sameValue } from '@/core/values'
import type { Id, Receipt, TerminalCustomer } from '@/domain/terminal/records'
import type { SellingGroupBy } from '@/domain/terminal/saleLines'

type Guest = Pick<TerminalCustomer, 'uid' | 'receiptId'>
type OpenReceipt = Pick<Receipt, 'id' | 'customerUid'>

/** Who and what is on a tile, in the floor's order. */
export interface TileFloor {
  customers: readonly Guest[]
  receipts: readonly OpenReceipt[]
}

/** The cards that are selected, as the terminal's store holds them. */
export interface SelectedCards {
  selectedReceiptCardId?: Id
  /** The guest under whose card that receipt was picked. */
  receiptParentCustomerUid: string | null
  selectedCustomerCardUid: string | null
  /** The receipt under whose card that guest was picked. */
  selectedCustomerReceiptId: Id | null
  /** The guest who has laid his bracelet down. */
  orderingCustomerUid?: string | null
}

export interface SaleTarget {
  receiptId: Id | null
  customerUid: string | null
}

/** Another terminal may have taken a selected guest or receipt off the tile: it counts no more. */
function selectedOn({ customers, receipts }: TileFloor, selected: SelectedCards) {
  const receiptWith = (id?: Id | null) => receipts.find((one) => sameValue(one.id, id))
  const guestWith = (uid: string | null) => customers.find((one) => one.uid === uid)
  return {
    receipt: receiptWith(selected.selectedReceiptCardId),
    guestOfReceipt: guestWith(selected.receiptParentCustomerUid),
    guest: guestWith(selected.selectedCustomerCardUid),
    receiptOfGuest: receiptWith(selected.selectedCustomerReceiptId),
    wearer: guestWith(selected.orderingCustomerUid ?? null),
  }
}

const target = (receipt?: OpenReceipt, guest?: Guest): SaleTarget => ({
  receiptId: receipt?.id ?? null,
  customerUid: guest?.uid ?? null,
})

const ownTarget = (guest?: Guest): SaleTarget => ({
  receiptId: guest?.receiptId[0] ?? null,
  customerUid: guest?.uid ?? null,
})

/** The receipt and the guest that a picked position is sold to. */
export function saleTarget(
  floor: TileFloor,
  selected: SelectedCards,
  groupBy: SellingGroupBy,
): SaleTarget {
  const { receipt, guestOfReceipt, guest, receiptOfGuest, wearer } = selectedOn(floor, selected)

  if (wearer) return ownTarget(wearer)
  if (groupBy === 'RECEIPTS') {
    if (receipt) return target(receipt)
    if (guest) return target(receiptOfGuest, guest)
    const first = floor.receipts[0]
    const isOnFirst = ({ receiptId }: Guest) => receiptId.some((id) => sameValue(id, first?.id))
    return target(first, floor.customers.find(isOnFirst))
  }

  if (receipt && !guest) return target(receipt, guestOfReceipt)
  return ownTarget(guest ?? floor.customers[0])
}

/** The receipt that a new guest joins: the selected one, or that of the guest he sits down with. */
export function receiptToJoin(
  floor: TileFloor,
  selected: SelectedCards,
  groupBy: SellingGroupBy,
): Id | null {
  const { receipt, guest, wearer } = selectedOn(floor, selected)
  if (groupBy === 'RECEIPTS') return receipt?.id ?? null
  const neighbour = wearer ?? guest ?? floor.customers[0]
  const isShared = ({ customerUid }: OpenReceipt) => customerUid.includes(neighbour?.uid ?? '')
  return floor.receipts.find(isShared)?.id ?? null
}
