import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import { PriceType } from '@/domain/menu/priceList'
import type { SaleLine } from '../records'
import { piecesIn, shareIn } from '../sales'
import type { TerminalUpdate } from '../snapshot'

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

export const isFixed = ({ priceTypeId }: Pick<SaleLine, 'priceTypeId'>) =>
  priceTypeId === PriceType.fixed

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
      uid: `${line.uid}:${index}`,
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

/** The latest of the line's pieces: the server counts them on and on. */
const newestPiece = (line?: Partial<SaleLine>) => Math.max(0, ...(line?.merged ?? []))

/** The id of the piece that was sold last, anywhere on the floor. */
export const newestOf = ({ sales }: Picture) =>
  sales.reduce((newest, line) => Math.max(newest, newestPiece(line)), 0)

/**
 * The pieces like the pressed ones that were sold after another one, the oldest first, each by the id
 * of its sale: those of one request may share theirs.
 */
export const piecesSince = (picture: Picture, sale: PressedSale, newest: number): number[] =>
  linesLike(picture, sale)
    .flatMap((line) => line.mergedWithQuantity ?? [])
    .filter((piece) => piece.saleId > newest && shareIn(piece) === shareOf(sale))
    .flatMap((piece) => Array.from({ length: piecesIn(piece) }, () => piece.saleId))
    .toSorted((a, b) => a - b)

/** The line that the last of the pressed pieces has gone to. */
export const newestLine = (picture: Picture, sale: PressedSale): Partial<SaleLine> | undefined =>
  linesLike(picture, sale).toSorted((a, b) => newestPiece(b) - newestPiece(a))[0]
