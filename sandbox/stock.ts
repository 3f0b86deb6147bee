import { departmentsOf } from './areas/floor/floor.ts'
import { stockPositions, type StockPosition } from './areas/floor/goods.ts'
import { budgetItems } from './budget.ts'
import { barcodeTypes, units } from './data/lookups.ts'
import { countFrom, db, nextId, type Id } from './state.ts'

export interface StockFolder {
  id: Id
  cafeId: Id
  stockFolderId: Id
  folderName: string
  budgetId: Id
  productionArea: Id[]
  legalEntityId: Id | null
  isRemoved: boolean
}

export interface StockBarcode {
  id: Id
  barcodeTypeId: Id
  value: string
}

/** An amount of one position that became an amount of another; names and units are those of then. */
export interface Conversion {
  cafeId: Id
  at: number
  from: { stockId: Id; name: string; amount: number; unitId: Id }
  to: { stockId: Id; name: string; amount: number; unitId: Id }
}

declare module './state.ts' {
  interface State {
    stockFolders?: StockFolder[]
    conversions?: Conversion[]
    /** Short names that a cafe has given to units, by cafe and unit. */
    unitNames?: Record<Id, Record<Id, string>>
  }
}

declare module './areas/floor/goods.ts' {
  interface StockPosition {
    /** The barcodes with their types; without them each value is of the first type. */
    barcode?: StockBarcode[]
    /** The departments that hold it; without them those that have remains. */
    productionArea?: Id[]
  }
}

const bar = 3
const kitchen = 4
const hall = 1
const massage = 5

/** Folders of the demonstration's first cafe, ids from 2 on. */
const folders: [name: string, parentId: Id, departmentIds: Id[]][] = [
  ['Бар', 1, [bar]],
  ['Чай и кофе', 2, [bar]],
  ['Напитки', 2, [bar]],
  ['Кухня', 1, [kitchen]],
  ['Расходники', 1, [bar, hall]],
  ['Магазин', 1, [bar]],
  ['Массаж', 1, [massage]],
]

function demonstration(): StockFolder[] {
  // The root, which no list holds, has the id 1.
  nextId('stockFolders')
  return folders.map(([folderName, stockFolderId, productionArea]) => ({
    id: nextId('stockFolders'),
    cafeId: 1,
    stockFolderId,
    folderName,
    budgetId: 3,
    productionArea: [...productionArea],
    legalEntityId: folderName === 'Массаж' ? 2 : 1,
    isRemoved: false,
  }))
}

export function stockFolders(): StockFolder[] {
  return (db().stockFolders ??= demonstration())
}

export function stockFoldersOf(cafeId: Id): StockFolder[] {
  return stockFolders().filter((one) => one.cafeId === cafeId && !one.isRemoved)
}

export function goodsOf(cafeId: Id): StockPosition[] {
  return stockPositions().filter((one) => one.cafeId === cafeId && !one.isRemoved)
}

export function conversions(): Conversion[] {
  return (db().conversions ??= [
    {
      cafeId: 1,
      at: db().shiftStart - 6 * 24 * 60 * 60 * 1000,
      from: { stockId: 211, name: 'Сыр', amount: 100, unitId: 2 },
      to: { stockId: 210, name: 'Хлеб', amount: 750, unitId: 2 },
    },
  ])
}

/** For barcodes and time steps, which the demonstration's records hold under ids of their own. */
export function newEntryId(kind: string): Id {
  countFrom(kind, 100_000)
  return nextId(kind)
}

/** The units with the short names that the cafe uses. */
export function unitsOf(cafeId: Id) {
  const own = db().unitNames?.[cafeId]
  return units.map((unit) => ({ ...unit, unitName: own?.[unit.id] ?? unit.unitName }))
}

/** Grams and millilitres of shares, without binary noise. */
export const exact = (amount: number) => Number(amount.toFixed(4))

/** Books goods in or, below zero, out of a department, which then has an entry of them. */
export function bookGoods(position: StockPosition, departmentId: Id, amount: number): void {
  const shelf = position.remains.find((one) => one.departmentId === departmentId)
  if (shelf) shelf.amount = exact(shelf.amount + amount)
  else position.remains.push({ departmentId, amount: exact(amount) })
}

export function folderRecord({ cafeId, isRemoved: _isRemoved, ...folder }: StockFolder) {
  const item = budgetItems(cafeId).expenses.find(({ id }) => id === folder.budgetId)
  return { ...folder, budgetName: item?.name ?? '' }
}

export const barcodesOf = (position: StockPosition): StockBarcode[] =>
  position.barcode ??
  position.barcodes.map((value, place) => ({
    id: position.id * 10 + place,
    barcodeTypeId: 1,
    value,
  }))

/** Folders, positions and what both choose from, as price list, stock and goods answer them. */
export function stockLists(cafeId: Id) {
  const unit = unitsOf(cafeId)
  const unitNames = new Map(unit.map((one) => [one.id, one.unitName]))
  return {
    stockFolder: stockFoldersOf(cafeId).map(folderRecord),
    stockPosition: goodsOf(cafeId).map((position) => ({
      id: position.id,
      stockFolderId: position.stockFolderId,
      stockName: position.name,
      stockAmount: exact(position.remains.reduce((sum, { amount }) => sum + amount, 0)),
      unit: unitNames.get(position.unitId) ?? '',
      unitId: position.unitId,
      productionArea:
        position.productionArea ?? position.remains.map(({ departmentId }) => departmentId),
      departmentAmount: position.remains,
      legalEntityId: position.legalEntityId,
      barcode: barcodesOf(position),
      costPrice: position.costPrice,
    })),
    budget: budgetItems(cafeId).expenses.map(({ id, name }) => ({ id, budgetName: name })),
    unit,
    barcodeType: barcodeTypes,
  }
}

export function stockAnswer(cafeId: Id) {
  const { legalEntityIds = [] } = db().cafes.find(({ id }) => id === cafeId) ?? {}
  return {
    ...stockLists(cafeId),
    legalEntityIds: db()
      .legalEntities.filter(({ id }) => legalEntityIds.includes(id))
      .map(({ id, name }) => ({ id, name })),
    productionArea: departmentsOf(cafeId).map(({ id, name }) => ({ id, name })),
  }
}
