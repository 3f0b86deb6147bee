import { formatDuration } from '@/core/format/duration'
import { sumOf } from '@/core/format/money'
import { momentOf } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { PriceType } from '@/domain/menu/priceList'
import type { MergedSale, SaleLine } from './records'
import { piecesIn } from './sales'

/** How the lines of a panel are told apart: by guest or by receipt. */
export type SellingGroupBy = 'CLIENTS' | 'RECEIPTS'

/**
 * What a line is drawn by: it stays the same from answer to answer. The two parts of a split line
 * share their id until the next answer.
 */
export function lineKey(line: Pick<SaleLine, 'id' | 'mergedWithQuantity'>): string {
  return `${line.id}:${line.mergedWithQuantity[0]?.saleId ?? ''}`
}

/** The guest's uid or the receipt's id; "" for a line that belongs to no guest. */
export function groupOf(line: Pick<SaleLine, 'customerUid' | 'receiptId'>, by: SellingGroupBy) {
  return String((by === 'CLIENTS' ? line.customerUid : line.receiptId) ?? '')
}

/** Lines by the guest's uid or the receipt's id as text; nobody's lines stand under "". */
export function groupLines<L extends Pick<SaleLine, 'customerUid' | 'receiptId'>>(
  lines: readonly L[],
  by: SellingGroupBy,
): Map<string, L[]> {
  const groups = new Map<string, L[]>()
  for (const line of lines) {
    const key = groupOf(line, by)
    const group = groups.get(key)
    if (group) group.push(line)
    else groups.set(key, [line])
  }
  return groups
}

/** How many pieces of a line the department printers haven't had yet. */
export function unprintedCount(line: { mergedWithQuantity: readonly MergedSale[] }): number {
  return sumOf(
    line.mergedWithQuantity.filter((sale) => !sale.isPrinted),
    piecesIn,
  )
}

/** Priced by time, and the time goes on. */
export function isRunning(line: Pick<SaleLine, 'priceTypeId' | 'sellingPrepayAt'>): boolean {
  return line.priceTypeId !== PriceType.fixed && !line.sellingPrepayAt
}

/** "2 ч.   5 м." since the line was opened; nothing for a fixed price. */
export function elapsedTime(
  line: Pick<SaleLine, 'priceTypeId' | 'sellingOpenedAt' | 'sellingPrepayAt'>,
  now = serverNow(),
): string {
  if (line.priceTypeId === PriceType.fixed) return ''
  const end = line.sellingPrepayAt ? momentOf(line.sellingPrepayAt) : now
  return formatDuration((end - momentOf(line.sellingOpenedAt)) / 1000, 'hhh:mmm')
}
