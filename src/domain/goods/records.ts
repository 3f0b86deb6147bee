import { shallowReactive } from 'vue'
import { money, roundTo } from '@/core/format/money'
import { parseDecimal, round } from '@/core/format/numbers'
import { quantity } from '@/core/format/quantity'
import { newUuid } from '@/core/uuid'
import { makeStockPosition, type StockPosition } from '@/domain/stock/records'
import type { documentKinds } from './messages'

/** A stock position as a line of a goods document; each wizard has lines of its own. */
export interface SupplyPosition extends StockPosition {
  _id: string
  stockId: number
  /** Chosen for the document. */
  checked: boolean
  /** Packages, or the position's own unit where a document knows none. */
  amount: number | null
  /** What one package holds, in the position's unit. */
  packaging: number | null
  /** What an empty packaging counts as: surplus is counted in the position's own unit. */
  unpacked: number
  /** Of one package. */
  price: number | null
}

/** Among thousands of lines a typed digit or a tick draws its own row anew, and no other. */
export function makeSupplyPosition(
  position: StockPosition,
  own: Partial<SupplyPosition> = {},
): SupplyPosition {
  return shallowReactive({
    ...position,
    _id: newUuid(),
    stockId: position.id,
    checked: false,
    amount: null,
    packaging: null,
    unpacked: 0,
    price: null,
    ...own,
  })
}

export type TypedField = 'amount' | 'packaging' | 'price'

/** What is entered of a line; the rest is the stock's. */
export type GoodsLine = Pick<SupplyPosition, 'stockId' | 'amount'>
export type PricedLine = GoodsLine & Pick<SupplyPosition, 'packaging' | 'price'>

export const goodsLine = ({ stockId, amount }: SupplyPosition): GoodsLine => ({ stockId, amount })
export const pricedLine = ({ stockId, amount, packaging, price }: SupplyPosition): PricedLine => ({
  stockId,
  amount,
  packaging,
  price,
})

/** A figure stays as it was typed; an emptied field holds nothing. */
export function setTyped(line: SupplyPosition, field: TypedField, typed: unknown): void {
  line[field] = parseDecimal(typed)
}

/** Rounded line by line, as invoices are: what the rows show adds up to the sum. */
export const positionPrice = ({ price, amount }: Pick<SupplyPosition, 'price' | 'amount'>) =>
  roundTo((price ?? 0) * (amount ?? 0))
export const positionAmount = ({ packaging, unpacked, amount }: SupplyPosition) =>
  round((packaging || unpacked) * (amount ?? 0))

/** What lies in a department, or in all of them. */
export function remainsOf({ departmentAmount }: StockPosition, departmentId?: number): number {
  const shelves = departmentId
    ? departmentAmount.filter((one) => one.departmentId === departmentId)
    : departmentAmount
  const sum = shelves.reduce((total, { amount }) => total + Number(amount ?? 0), 0)
  // All decimals that were booked, and none that the adding has made.
  return roundTo(sum, 6)
}

/** With its tax a price may be finer than a cent. */
export const priceText = (price: number) =>
  roundTo(price) === price ? money(price) : quantity(price)

export const isAboveZero = (amount: number | null) => amount !== null && amount > 0

/** Bought goods need all three; a price of 0 means that they were free. */
export const isBought = (line: SupplyPosition) =>
  isAboveZero(line.amount) && isAboveZero(line.packaging) && line.price !== null

/** A line as it travels. */
export const lineBody = (line: SupplyPosition) => ({
  _id: line._id,
  validationSchema: null,
  id: line.id,
  stockId: line.stockId,
  stockFolderId: line.stockFolderId,
  stockName: line.stockName,
  amount: line.amount,
  legalEntityId: line.legalEntityId,
  departmentAmount: line.departmentAmount,
  unit: line.unit,
  unitId: line.unitId,
  barcode: line.barcode,
  price: line.price,
  checked: line.checked,
  packaging: line.packaging,
})

export type DocumentKind = keyof typeof documentKinds

/** A row of the journal. */
export interface JournalEntry {
  id: number
  type: DocumentKind
  /** UTC. */
  createdAt: string
  /** Names of a supplier or a department. */
  from: string
  to: string
  sum: number
  /** Tax numbers of the legal entities. */
  userCompany: string[]
  /** Ids of the departments. */
  productionArea: number[]
}

export interface SupplyItem {
  stockId: number
  stockName: string
  stockGroupName: string
  packaging: number
  unitName: string
  price: number
  amount: number
  sum: number
}

/** A booked supply. */
export interface SupplyDetail {
  id: number
  createdAt: string
  suppliersName: string
  accountName: string
  /** Name of the legal entity. */
  fio: string
  comment: string
  /** Number of lines. */
  amount: number
  sum: number
  /** The account that it was paid from, 0 without one. */
  financeId: number
  departmentId: number
  legalEntityId: number
  items: SupplyItem[]
}

/** A booked displacement, posting or write-off; the last has no target. */
export interface MovementDetail {
  createdAt: string
  fio: string
  fromDepartmentName: string
  toDepartmentName?: string
  /** Number of lines. */
  amount: number
  comment: string
  items: { stockName: string; amount: number; unitName: string }[]
}

/**
 * Lines for a booked supply that is changed: each of its items has one, be its position removed
 * meanwhile or named twice. Those stand behind the others and in no folder.
 */
export function linesOfSupply(
  positions: readonly StockPosition[],
  { items }: SupplyDetail,
): SupplyPosition[] {
  const lines = positions.map((position) => makeSupplyPosition(position))
  const byId = new Map(lines.map((line) => [line.id, line]))
  for (const { stockId, stockName, unitName, amount, packaging, price } of items) {
    const booked = {
      checked: true,
      amount: parseDecimal(amount),
      packaging: parseDecimal(packaging),
      price: parseDecimal(price),
    }
    const line = byId.get(stockId)
    if (line && !line.checked) {
      Object.assign(line, booked)
      continue
    }
    const position = makeStockPosition({ ...line, id: stockId, stockName, unit: unitName })
    lines.push(makeSupplyPosition(position, { ...booked, parentId: 0 }))
  }
  return lines
}
