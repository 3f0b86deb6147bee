import { sameValue } from '@/core/values'
import type { Id, Receipt, SaleLine } from './records'
import type { TerminalUpdate } from './snapshot'

/** What an operation of the floor was sent with, under the server's own ids. */
export interface Sent {
  customerUid?: string | null
  customerUids?: string[]
  receiptId?: Id | null
  receiptIds?: Id[]
  tileId?: Id | null
  clientId?: Id | null
  nfcUid?: string | null
  saleIds?: number[]
  mergedSaleIds?: number[]
  couponId?: number
}

type Proof = (floor: TerminalUpdate, sent: Sent) => boolean

const includesId = (ids: readonly Id[] | undefined, id: unknown) =>
  Boolean(ids?.some((one) => sameValue(one, id)))

/** Whether all receipts with something that is meant have gone into payment. */
const inPayment =
  (isMeant: (sent: Sent, receipt: Receipt, line: Partial<SaleLine>) => boolean): Proof =>
  ({ receipts, sales }, sent) => {
    const meant = receipts.filter((receipt) =>
      sales.some((line) => sameValue(line.receiptId, receipt.id) && isMeant(sent, receipt, line)),
    )
    return meant.length > 0 && meant.every(({ readyToPay }) => readyToPay)
  }

/** Whether the guest has what he was given, or nothing where it was taken from him. */
const guestHas =
  (field: 'clientId' | 'nfcUid' | 'tileId'): Proof =>
  ({ customers }, sent) => {
    const guest = customers.find(({ uid }) => uid === sent.customerUid)
    return guest !== undefined && sameValue(guest[field] || null, sent[field] || null)
  }

/** By the operation's path: how the floor shows that it was done, should its answer be lost. */
export const proofs: Record<string, Proof | undefined> = {
  'prepay/tile': inPayment(({ tileId }, receipt) => sameValue(receipt.tileId, tileId)),
  'prepay/receipt': inPayment(({ receiptIds }, receipt) => includesId(receiptIds, receipt.id)),
  'prepay/customer': inPayment(({ customerUids }, receipt) =>
    receipt.customerUid.some((uid) => includesId(customerUids, uid)),
  ),
  'prepay/position': inPayment(({ saleIds }, _receipt, line) =>
    Boolean(line.merged?.some((id) => includesId(saleIds, id))),
  ),
  'prepay/receipt/cancel': ({ receipts }, { receiptIds = [] }) =>
    receiptIds.every((id) => receipts.some((one) => sameValue(one.id, id) && !one.readyToPay)),
  'move/sale': ({ sales }, { mergedSaleIds = [], receiptId, customerUid }) =>
    mergedSaleIds.every((id) =>
      sales.some(
        (line) =>
          includesId(line.merged, id) &&
          sameValue(line.receiptId, receiptId) &&
          sameValue(line.customerUid || null, customerUid),
      ),
    ),
  'move/customer': guestHas('tileId'),
  'menu/coupon': ({ sales }, { couponId }) =>
    sales.some(({ coupon }) => sameValue(coupon?.id, couponId)),
  'customer/add': ({ customers }, { nfcUid }) => customers.some((one) => one.nfcUid === nfcUid),
  'customer/identification': guestHas('clientId'),
  'customer/unidentification': guestHas('clientId'),
  'customer/identification/nfc': guestHas('nfcUid'),
  'customer/unidentification/nfc': guestHas('nfcUid'),
}
