import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import { PriceType } from '@/domain/menu/priceList'
import type { SaleLine } from './records'
import type { TerminalUpdate } from './snapshot'

/** Pieces that were pressed for one guest and aren't in the server's picture yet. */
export interface PressedSale {
  /** What a whole piece looks like by itself, at the price of the press. */
  line: SaleLine
  /** How many pieces, and how much of a whole one each is. */
  quantity: number
  quantityInPercent: number
}

type Picture = Pick<TerminalUpdate, 'sales'>

/**
 * The lines of the server's picture, with what was pressed since. They are for the eye: what is
 * done with a line is done with the server's sales.
 */
export function withPresses(
  lines: readonly SaleLine[],
  sales: readonly PressedSale[],
): readonly SaleLine[] {
  if (!sales.length) return lines
  const shown = [...lines]
  for (const sale of sales) {
    const [added, ...others] = linesOf(sale)
    const index = shown.findIndex((line) => isJoinedBy(line, sale.line))
    if (index < 0) shown.push(added!, ...others)
    else shown[index] = joined(shown[index]!, added!)
  }
  return shown
}

const isFixed = ({ priceTypeId }: SaleLine) => priceTypeId === PriceType.fixed

/** How much of a whole piece each one is; time is sold whole. */
const shareOf = ({ line, quantityInPercent }: PressedSale) =>
  isFixed(line) ? quantityInPercent / 100 : 1

/** Pieces of a fixed price make one line; the time of each runs by itself. */
function linesOf(sale: PressedSale): SaleLine[] {
  const { line, quantity: count } = sale
  const quantity = shareOf(sale)
  const waiting = { saleId: 0, quantity, isPrinted: 0 as const }
  if (!isFixed(line)) {
    return Array.from({ length: count }, (_, index) => ({
      ...line,
      _id: `${line._id}:${index}`,
      mergedWithQuantity: [waiting],
    }))
  }
  return [
    {
      ...line,
      quantity: roundTo(count * quantity),
      amount: roundTo(count * roundTo(line.price * quantity)),
      mergedWithQuantity: Array.from({ length: count }, () => waiting),
    },
  ]
}

function isJoinedBy(line: SaleLine, piece: SaleLine): boolean {
  return (
    line.menuId === piece.menuId &&
    isFixed(line) &&
    line.price === piece.price &&
    !line.coupon &&
    line.customerUid === piece.customerUid &&
    sameValue(line.receiptId, piece.receiptId)
  )
}

const joined = (line: SaleLine, added: SaleLine): SaleLine => ({
  ...line,
  quantity: roundTo(line.quantity + added.quantity),
  amount: roundTo(line.amount + added.amount),
  mergedWithQuantity: [...line.mergedWithQuantity, ...added.mergedWithQuantity],
})

/** The lines that hold pieces like the pressed ones. */
function linesLike({ sales }: Picture, { line: piece }: PressedSale) {
  const { menuId, customerUid, tileId } = piece
  return sales.filter(
    (line) =>
      sameValue(line.menuId, menuId) &&
      !line.coupon &&
      (line.customerUid ?? null) === customerUid &&
      // A guest's pieces may be on another receipt than was meant, and he somewhere else by now.
      (customerUid !== null || tileId === null || sameValue(line.tileId, tileId)),
  )
}

/** How many of the pressed pieces a picture has that an earlier one hadn't. */
export function bookedBetween(before: Picture, after: Picture, sale: PressedSale): number {
  const known = new Set(before.sales.flatMap((line) => line.merged ?? []))
  const pieces = linesLike(after, sale)
    .flatMap((line) => line.mergedWithQuantity ?? [])
    .filter((piece) => !known.has(piece.saleId) && piece.quantity === shareOf(sale))
  return Math.min(pieces.length, sale.quantity)
}

/** The line that the last of the pressed pieces has gone to. */
export function newestLine(picture: Picture, sale: PressedSale): Partial<SaleLine> | undefined {
  const lastSale = (line?: Partial<SaleLine>) => Math.max(0, ...(line?.merged ?? []))
  return linesLike(picture, sale).toSorted((a, b) => lastSale(b) - lastSale(a))[0]
}
