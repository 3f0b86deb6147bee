import { mostMoney } from '@/core/format/money'
import { parseDecimal } from '@/core/format/numbers'
import { withDefaults } from '@/core/records'
import { rootFolderId } from '@/core/tree'
import type { Barcode, DepartmentAmount, TreeRecord } from '@/domain/menu/priceList'

/** A barcode as the server sends it; one that was just added has an identity of the client's own. */
export type StockBarcode = Pick<Barcode, 'id' | 'barcodeTypeId' | 'value'> & { _id?: string }

export interface StockFolder extends TreeRecord {
  _inventoryType: 'folder'
  id: number
  /** Expense item under which the goods of the folder are bought. */
  budgetId: number | null
  budgetName: string
  /** Its parent. */
  stockFolderId: number
  folderName: string
  /** Ids of the departments that hold it. */
  productionArea: number[]
  legalEntityId: number | null
}

/** Name, parent and kind follow from the other fields. */
type Own<T extends TreeRecord> = Omit<T, keyof TreeRecord | 'barcodeIds'>

const folderDefaults: Own<StockFolder> = {
  id: 0,
  budgetId: null,
  budgetName: '',
  stockFolderId: rootFolderId,
  folderName: '',
  productionArea: [],
  legalEntityId: null,
}

export function makeStockFolder(source?: Partial<StockFolder> | null): StockFolder {
  const folder = withDefaults(source, folderDefaults)
  return {
    ...folder,
    parentId: folder.stockFolderId,
    name: folder.folderName,
    _inventoryType: 'folder',
  }
}

/** Goods in stock. */
export interface StockPosition extends TreeRecord {
  _inventoryType: 'position'
  id: number
  stockFolderId: number
  stockName: string
  /** Remains of all departments. */
  stockAmount: number
  /** The unit's short name. */
  unit: string
  unitId: number | null
  /** Ids of the departments that hold it. */
  productionArea: number[]
  departmentAmount: DepartmentAmount[]
  legalEntityId: number | null
  barcode: StockBarcode[]
  /** Values of the barcodes as they were when the record was built; searches look here. */
  barcodeIds: string[]
  /** Of one unit. */
  costPrice: number
}

const positionDefaults: Own<StockPosition> = {
  id: 0,
  stockFolderId: rootFolderId,
  stockName: '',
  stockAmount: 0,
  unit: '',
  unitId: null,
  productionArea: [],
  departmentAmount: [],
  legalEntityId: null,
  barcode: [],
  costPrice: 0,
}

export function makeStockPosition(source?: Partial<StockPosition> | null): StockPosition {
  const position = withDefaults(source, positionDefaults)
  // Filled in place: a stock has thousands of them.
  return Object.assign(position, {
    barcodeIds: position.barcode.map(({ value }) => value),
    parentId: position.stockFolderId,
    name: position.stockName,
    _inventoryType: 'position' as const,
  })
}

export interface Unit {
  id: number
  name: string
  /** Its short name, the one thing of a unit that can be changed. */
  unitName: string
  interName: string
}

/** An amount of one position that was turned into an amount of another; both were typed. */
export interface StockConversion {
  fromStockId: number
  fromName: string
  fromAmount: number | null
  fromUnitId: number | null
  fromUnitName: string
  toStockId: number
  toName: string
  toAmount: number | null
  toUnitId: number | null
  toUnitName: string
  /** UTC, set by the server. */
  dateCreate: string
}

export function makeStockConversion(source?: Partial<StockConversion> | null): StockConversion {
  const conversion = withDefaults<StockConversion>(source, {
    fromStockId: 0,
    fromName: '',
    fromAmount: null,
    fromUnitId: null,
    fromUnitName: '',
    toStockId: 0,
    toName: '',
    toAmount: null,
    toUnitId: null,
    toUnitName: '',
    dateCreate: '',
  })
  const { fromAmount, toAmount } = conversion
  return { ...conversion, fromAmount: parseDecimal(fromAmount), toAmount: parseDecimal(toAmount) }
}

/** Two different positions, and something of both. */
export function isValidConversion(conversion: StockConversion): boolean {
  const { fromStockId, toStockId, fromAmount, toAmount } = conversion
  const hasAmounts = [fromAmount, toAmount].every(
    (amount) => Number(amount) > 0 && Number(amount) <= mostMoney,
  )
  return hasAmounts && Boolean(fromStockId && toStockId) && fromStockId !== toStockId
}

/** Longer names are refused. */
const longestName = 255
const isName = (text: string) => Boolean(text.trim()) && text.length <= longestName

export function isValidStockFolder({ folderName, legalEntityId }: StockFolder): boolean {
  return isName(folderName) && Boolean(legalEntityId)
}

/** Positions lie in folders only, never at the top. */
export function isValidStockPosition(position: StockPosition): boolean {
  const { stockName, legalEntityId, stockFolderId } = position
  return isName(stockName) && Boolean(legalEntityId) && stockFolderId !== rootFolderId
}
