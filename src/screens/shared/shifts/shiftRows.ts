import { money } from '@/core/format/money'
import { momentOf } from '@/core/format/utc'
import type { ShiftClient, ShiftReceipt } from '@/domain/shifts/shiftSource'

/** "Стол 3(3)"; a receipt of the reception has no tile. */
export function tileText(
  receipt: Partial<Pick<ShiftReceipt, 'tileName' | 'tileNumber'>>,
  withoutTile: string,
): string {
  const { tileName, tileNumber } = receipt
  return tileName && tileNumber ? `${tileName}(${tileNumber})` : withoutTile
}

/** How long a guest stayed; the words are the same in every language. */
export function visitLength({ customerStartedAt, customerEndedAt }: ShiftClient): string {
  if (!customerEndedAt) return '-'
  const minutes = Math.round((momentOf(customerEndedAt) - momentOf(customerStartedAt)) / 60_000)
  return `${Math.floor(minutes / 60)} ч. ${minutes % 60} м.`
}

interface ReceiptRow extends ShiftReceipt {
  searchText: string
}

/** The receipts as their table starts, the latest first. */
export function receiptRows(receipts: readonly ShiftReceipt[]): ReceiptRow[] {
  return receipts
    .map((receipt) => ({ ...receipt, searchText: searchTextOf(receipt) }))
    .sort((a, b) => closingOf(b) - closingOf(a))
}

/** An open receipt is the latest of all. */
const closingOf = ({ receiptClosedAt }: ShiftReceipt) =>
  receiptClosedAt ? momentOf(receiptClosedAt) : Number.MAX_VALUE

/** The amount is found as it is sent and as it is shown, which nobody types with no-break blanks. */
function searchTextOf({ receiptId, payedAmount, tileName }: ShiftReceipt): string {
  const shown = money(payedAmount)
  const amounts = [
    payedAmount,
    shown,
    shown.replaceAll('\u00a0', ' '),
    shown.replaceAll('\u00a0', ''),
  ]
  return [receiptId, ...amounts, tileName].join('\n')
}

/** Closed without a payment. */
export const isUnpaid = ({ receiptClosedAt, payedAmount }: ShiftReceipt) =>
  Boolean(receiptClosedAt) && Number(payedAmount) === 0

/** Someone has written a remark on it or lowered its price. */
export const isRemarkable = ({ comment, discountSum }: ShiftReceipt) =>
  Boolean(comment) || Number(discountSum) !== 0
