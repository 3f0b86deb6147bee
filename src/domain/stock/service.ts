/*
 * Reads and writes a cafe's stock: positions, folders, units and conversions. Records are first
 * turned into request bodies, whose field names differ in part from the records' own. The same
 * bodies serve to compare a record with the rows the server lists, which is how the wrappers for
 * adding recognise one that is already there. A field added to a body therefore changes both what
 * is sent and what counts as alike.
 */
import { apiPath } from '@/core/http/apiPath'
import { quantity } from '@/core/format/quantity'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce, moveOnce } from '@/core/once'
import {
  makeStockFolder,
  makeStockPosition,
  type StockConversion,
  type StockFolder,
  type StockPosition,
  type Unit,
} from './records'
import { useStockStore } from './store'

export interface NamedEntry {
  id: number
  name: string
}

/**
 * Any part may be absent, so readers need a fallback, as the `?? []` in the `rows` below.
 */
export interface StockAnswer {
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  /** Expense items. */
  budget?: { id: number; budgetName: string }[]
  unit?: Unit[]
  barcodeType?: NamedEntry[]
  legalEntityIds?: NamedEntry[]
  /** The departments. */
  productionArea?: NamedEntry[]
}

export const getByCafe = (cafeId: number) =>
  http.get<StockAnswer>(apiPath`/api/cafe/${cafeId}/stock`)

export interface StockWriteAnswer {
  stockData?: StockAnswer
}

/** A position keeps its unit: only a new one names it. */
const positionBody = (position: StockPosition) => ({
  parentFolderId: position.stockFolderId,
  positionName: position.stockName,
  legalEntityId: position.legalEntityId,
  productionArea: position.productionArea,
  // A row that was added and left empty, or emptied, is none.
  barcode: position.barcode.filter(({ value }) => value.trim()),
  ...(!position.id && { unitId: position.unitId }),
})

export const storePosition = makeOnce(
  'stockPosition',
  (cafeId: number, position: StockPosition) =>
    http.post<StockWriteAnswer>(
      apiPath`/api/cafe/${cafeId}/stock/position/add`,
      positionBody(position),
    ),
  {
    rows: async (cafeId: number) => (await getByCafe(cafeId)).stockPosition ?? [],
    // With its real id the row's body would lack `unitId`, while that of the new position has it.
    // Setting the id to 0 makes both name the unit, so a row with id 12 and unit 3 can match a new
    // position of unit 3, but not one of unit 4. `makeStockPosition` also fills in fields the row
    // came without.
    isLike: (row, _, position) =>
      holds(positionBody(makeStockPosition({ ...row, id: 0 })), positionBody(position)),
    called: (_, { stockName }) => stockName,
    // The store is looked up when this is called, not while the module loads, when Pinia may not
    // be active yet.
    shown: () => useStockStore().stockPosition,
  },
)

/**
 * The body leaves the unit out as long as the position has an id; one with id 0 would send it.
 */
export const updatePosition = (cafeId: number, position: StockPosition) =>
  http.change(apiPath`/api/cafe/${cafeId}/stock/position/update`, {
    positionId: position.id,
    ...positionBody(position),
  })

export const removePosition = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/position/delete`, { id }),
)

/**
 * Holds no id, so one body suits adding, where there is none yet, and updating, which puts
 * `folderId` beside it.
 */
const folderBody = (folder: StockFolder) => ({
  parentFolderId: folder.stockFolderId,
  folderName: folder.folderName,
  legalEntityId: folder.legalEntityId,
  budgetId: folder.budgetId,
  productionArea: folder.productionArea,
})

export const storeFolder = makeOnce(
  'stockFolder',
  (cafeId: number, folder: StockFolder) =>
    http.post<StockWriteAnswer>(apiPath`/api/cafe/${cafeId}/stock/folder/add`, folderBody(folder)),
  {
    rows: async (cafeId: number) => (await getByCafe(cafeId)).stockFolder ?? [],
    // Unlike a position's, this body doesn't depend on the id, so the row can keep its own.
    isLike: (row, _, folder) => holds(folderBody(makeStockFolder(row)), folderBody(folder)),
    called: (_, { folderName }) => folderName,
    shown: () => useStockStore().stockFolder,
  },
)

/**
 * `updData` is optional and names the folder by `folderId`; a caller has to cope without it.
 */
export const updateFolder = (cafeId: number, folder: StockFolder) =>
  http.change<{ updData?: Partial<StockFolder> & { folderId: number } }>(
    apiPath`/api/cafe/${cafeId}/stock/folder/update`,
    { folderId: folder.id, ...folderBody(folder) },
  )

export const removeFolder = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/folder/delete`, { id }),
)

export const updateUnits = (cafeId: number, unit: Unit) =>
  http.change(apiPath`/api/cafe/${cafeId}/stock/unit`, unit)

export const getConversion = (cafeId: number) =>
  http.list<Partial<StockConversion>>(apiPath`/api/cafe/${cafeId}/stock/conversion`)

/**
 * Leaves out the names and `dateCreate`: the ids tell the positions, and the server sets the date.
 * Comparing by this body thus finds equal conversions of any date.
 */
const conversionBody = (conversion: StockConversion) => ({
  fromStockId: conversion.fromStockId,
  fromAmount: conversion.fromAmount,
  fromUnitId: conversion.fromUnitId,
  toStockId: conversion.toStockId,
  toAmount: conversion.toAmount,
  toUnitId: conversion.toUnitId,
})

export const newConversion = moveOnce(
  'conversion',
  (cafeId: number, conversion: StockConversion) =>
    http.post(apiPath`/api/cafe/${cafeId}/stock/conversion`, conversionBody(conversion)),
  {
    rows: getConversion,
    // The list names nobody: a like one may be a colleague's.
    isLike: (row, _, conversion) => holds(row, conversionBody(conversion)) && 'perhaps',
    called: (_, { fromName, fromAmount, fromUnitName, toName, toAmount, toUnitName }) =>
      `${fromName}, ${quantity(fromAmount)} ${fromUnitName} → ${toName}, ${quantity(toAmount)} ${toUnitName}`,
    // A conversion has no id, so its date, positions and amounts joined by commas stand in for
    // one. Two that agree in all five share a mark, even if their units differ.
    mark: ({ dateCreate, fromStockId, fromAmount, toStockId, toAmount }) =>
      [dateCreate, fromStockId, fromAmount, toStockId, toAmount].join(),
  },
)
