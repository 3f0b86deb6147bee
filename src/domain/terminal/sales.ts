import { sameValue } from '@/core/values'
import { PriceType } from '@/domain/menu/priceList'
import type { Id, SaleLine } from '@/domain/terminal/records'

/** Ids of the server's sales behind the lines, line after line. */
export function saleIdsOf(lines: readonly SaleLine[]): number[] {
  return lines.flatMap((line) => line.mergedWithQuantity.map((sale) => sale.saleId))
}

/** The lines as far as they stand for the given sales. */
export function partsOf(lines: readonly SaleLine[], sales: ReadonlySet<number>): SaleLine[] {
  return lines
    .map((line) => ({
      ...line,
      mergedWithQuantity: line.mergedWithQuantity.filter((sale) => sales.has(sale.saleId)),
    }))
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
