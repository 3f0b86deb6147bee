import { foldersLeadingTo } from '@/core/tree'
import { sameValue } from '@/core/values'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import {
  makeBarcode,
  makeStockWriteOffLine,
  type MenuPosition,
  type StockWriteOffLine,
} from './priceList'

/**
 * The goods that a position can use up: those of its own legal entity. With departments given only
 * what they hold, in folders of theirs and in those that lead there.
 */
export function stockOnOffer(
  folders: readonly StockFolder[],
  positions: readonly StockPosition[],
  legalEntityId: number | '',
  departmentIds?: readonly number[],
) {
  const isHeld = ({ departmentAmount }: StockPosition) =>
    !departmentIds || departmentAmount.some((one) => departmentIds.includes(one.departmentId))
  const own = positions.filter(
    (one) => one.stockName && sameValue(one.legalEntityId, legalEntityId) && isHeld(one),
  )
  if (!departmentIds) return { folders, positions: own }
  const leading = foldersLeadingTo(folders, own)
  return {
    folders: folders.filter(
      ({ id, productionArea }) =>
        leading.has(id) || productionArea.some((one) => departmentIds.includes(one)),
    ),
    positions: own,
  }
}

/** Pieces are counted by the user; of what is weighed a sale takes the position's own amount. */
export function withGoods(position: MenuPosition, goods: StockPosition): StockWriteOffLine[] {
  const { stockWriteOff, unitId, unitAmount } = position
  if (stockWriteOff.some(({ stockId }) => sameValue(stockId, goods.id))) return stockWriteOff
  const line = makeStockWriteOffLine({
    stockId: goods.id,
    name: goods.stockName,
    unit: goods.unit,
    unitId: goods.unitId ?? 0,
    amount: unitId !== 1 && goods.unitId !== 1 ? unitAmount : null,
  })
  return [...stockWriteOff, line]
}

/** The goods that are sold as they are bought: by the piece, whole and with nothing else. */
export function soldAsBought(
  { unitId, stockWriteOff: [line, another] }: MenuPosition,
  stock: readonly StockPosition[],
): StockPosition | undefined {
  const isWhole = !another && unitId === 1 && [null, 1].includes(line?.amount ?? null)
  return stock.find((one) => isWhole && one.unitId === 1 && sameValue(one.id, line?.stockId))
}

/**
 * Goods that are sold as they are bought are found under their own codes. Those go again with them:
 * the code of a bottle means no drink that is mixed from it. What was typed or is stored stays.
 */
export function followCodes(position: MenuPosition, stock: readonly StockPosition[]): void {
  const ofGoods = new Set(stock.flatMap(({ barcode }) => barcode.map(({ value }) => value)))
  const own = position.barcode.filter(({ _inArray, value }) => !_inArray || !ofGoods.has(value))
  const known = new Set(own.map(({ value }) => value))
  const { barcode = [] } = soldAsBought(position, stock) ?? {}
  const taken = barcode.filter(({ value }) => value && !known.has(value))
  position.barcode = [
    ...own,
    ...taken.map(({ barcodeTypeId, value }) =>
      makeBarcode({ barcodeTypeId, value, _inArray: true }),
    ),
  ]
}
