import { listOf, rowOf } from '../../forms.ts'
import { db, type Id, type MenuPosition, type Receipt, type Sale } from '../../state.ts'
import { departmentsOf } from './floor.ts'
import { sumOf } from './money.ts'

export interface StockPosition {
  id: Id
  cafeId: Id
  stockFolderId: Id
  name: string
  unitId: Id
  legalEntityId: Id
  /** Price of one unit at the last supply. */
  costPrice: number
  /** An entry, be it 0, is what makes the goods appear in a department. */
  remains: { departmentId: Id; amount: number }[]
  barcodes: string[]
  isRemoved: boolean
}

declare module '../../state.ts' {
  interface State {
    stockPositions?: StockPosition[]
  }
}

export function stockPositions(): StockPosition[] {
  return (db().stockPositions ??= [])
}

interface StockLine {
  stockId: Id
  amount: number
  departmentId: Id | null
}

/** What one piece of a position takes from the stock. */
export function stockLines(position: MenuPosition): StockLine[] {
  return listOf(position.values.stockWriteOff)
    .map(rowOf)
    .map((line) => ({
      stockId: Number(line.stockId),
      amount: Number(line.amount) || 0,
      departmentId: Number(line.departmentId) || null,
    }))
}

/** What the goods of one piece have cost. */
export function costOf(lines: StockLine[], goods: Map<Id, StockPosition>): number {
  return sumOf(lines.map((line) => line.amount * (goods.get(line.stockId)?.costPrice ?? 0)))
}

function remainsIn(goods: StockPosition | undefined, departmentId: Id | null): number {
  return goods?.remains.find((one) => one.departmentId === departmentId)?.amount ?? 0
}

/** For every department the number of whole pieces that its remains allow. */
export function piecesLeft(
  lines: StockLine[],
  departmentIds: Id[],
  goods: Map<Id, StockPosition>,
): { departmentId: Id; amount: number }[] {
  const counted = lines.filter((line) => line.amount > 0)
  if (!counted.length) return []
  return departmentIds.map((departmentId) => {
    const pieces = counted.map(
      (line) => remainsIn(goods.get(line.stockId), line.departmentId ?? departmentId) / line.amount,
    )
    return { departmentId, amount: Math.max(0, Math.floor(Math.min(...pieces) + 1e-9)) }
  })
}

/** Takes what these sales used from the stock; a sale never waits for goods. */
export function takeGoods(receipt: Receipt, sales: Sale[]): void {
  const cafe = db().cafes.find((one) => one.id === receipt.cafeId)
  const goods = new Map(stockPositions().map((one) => [one.id, one]))
  const positions = new Map(db().menuPositions.map((one) => [one.id, one]))
  const place = departmentsOf(receipt.cafeId).find((department) =>
    department.tiles.some((tile) => tile.id === receipt.tileId),
  )
  for (const sale of sales) {
    const position = positions.get(sale.menuId)
    for (const line of position ? stockLines(position) : []) {
      const remains = goods.get(line.stockId)?.remains ?? []
      const departmentId = line.departmentId ?? place?.id
      const shelf = remains.find((one) => one.departmentId === departmentId) ?? remains[0]
      if (!shelf) continue
      // Grams and millilitres of shares: finer than money, yet without binary noise.
      const left = Number((shelf.amount - line.amount * sale.quantity).toFixed(4))
      // What a write-off has taken below zero stays there: a sale brings no goods.
      shelf.amount = cafe?.isStockNegative ? left : Math.max(Math.min(0, shelf.amount), left)
    }
  }
}
