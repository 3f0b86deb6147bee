import { sumOf } from '@/core/format/money'
import { sameValue } from '@/core/values'
import { PriceType } from '@/domain/menu/priceList'
import type { Id, MergedSale, SaleLine } from './records'

/** Ids of the server's sales behind the lines, line after line. */
export function saleIdsOf(lines: readonly SaleLine[]): number[] {
  return lines.flatMap((line) => line.mergedWithQuantity.map((sale) => sale.saleId))
}

/** How much of a whole piece each piece of a sale is. */
export const shareIn = ({ quantity }: Pick<MergedSale, 'quantity'>) => (quantity % 1 ? quantity : 1)

/** How many pieces a sale stands for: a server may keep equal ones of one request together. */
export const piecesIn = ({ quantity }: Pick<MergedSale, 'quantity'>) =>
  quantity % 1 ? 1 : quantity || 1

/** The lines as far as their pieces meet the condition. */
export function partsOf(
  lines: readonly SaleLine[],
  isMeant: (sale: MergedSale) => boolean,
): SaleLine[] {
  return lines
    .map((line) => {
      const mergedWithQuantity = line.mergedWithQuantity.filter(isMeant)
      const quantity = sumOf(mergedWithQuantity, (sale) => sale.quantity)
      return { ...line, quantity, mergedWithQuantity }
    })
    .filter((line) => line.mergedWithQuantity.length > 0)
}

/** "Капучино ×4, Время в зале" */
export function namesOf(lines: readonly SaleLine[]): string {
  return lines
    .map(({ positionName, priceTypeId, quantity }) =>
      priceTypeId === PriceType.fixed ? `${positionName} ×${quantity}` : positionName,
    )
    .join(', ')
}

/** Department tickets are printed tile by tile; the guests without one count as a tile, too. */
export function isOnTile({ tileId }: SaleLine, tile: Id | null | undefined): boolean {
  return tile ? sameValue(tileId, tile) : !tileId
}
