import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { StockConversion, StockFolder, StockPosition, Unit } from './records'

export interface NamedEntry {
  id: number
  name: string
}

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

const positionBody = (position: StockPosition) => ({
  parentFolderId: position.stockFolderId,
  positionName: position.stockName,
  legalEntityId: position.legalEntityId,
  productionArea: position.productionArea,
  // A row that was added and left empty, or emptied, is none.
  barcode: position.barcode.filter(({ value }) => value.trim()),
})

export const storePosition = (cafeId: number, position: StockPosition) =>
  http.post<{ stockData?: StockAnswer }>(apiPath`/api/cafe/${cafeId}/stock/position/add`, {
    ...positionBody(position),
    unitId: position.unitId,
  })

/** A position keeps its unit. */
export const updatePosition = (cafeId: number, position: StockPosition) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/position/update`, {
    positionId: position.id,
    ...positionBody(position),
  })

export const removePosition = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/position/delete`, { id })

const folderBody = (folder: StockFolder) => ({
  parentFolderId: folder.stockFolderId,
  folderName: folder.folderName,
  legalEntityId: folder.legalEntityId,
  budgetId: folder.budgetId,
  productionArea: folder.productionArea,
})

export const storeFolder = (cafeId: number, folder: StockFolder) =>
  http.post<{ stockData?: StockAnswer }>(
    apiPath`/api/cafe/${cafeId}/stock/folder/add`,
    folderBody(folder),
  )

export const updateFolder = (cafeId: number, folder: StockFolder) =>
  http.post<{ updData?: Partial<StockFolder> & { folderId: number } }>(
    apiPath`/api/cafe/${cafeId}/stock/folder/update`,
    { folderId: folder.id, ...folderBody(folder) },
  )

export const removeFolder = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/folder/delete`, { id })

export const updateUnits = (cafeId: number, unit: Unit) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/unit`, unit)

export const getConversion = (cafeId: number) =>
  http.get<Partial<StockConversion>[]>(apiPath`/api/cafe/${cafeId}/stock/conversion`)

export const newConversion = (cafeId: number, conversion: StockConversion) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/conversion`, {
    fromStockId: conversion.fromStockId,
    fromAmount: conversion.fromAmount,
    fromUnitId: conversion.fromUnitId,
    toStockId: conversion.toStockId,
    toAmount: conversion.toAmount,
    toUnitId: conversion.toUnitId,
  })

/** Goods that a department writes off; `id` 0 is a new document, `date` is UTC. */
export interface WriteOffDocument {
  id: number
  date: string
  departmentFrom: number
  data: { stockId: number; amount: number | string }[]
  comment: string
}

export interface WriteOffCheck {
  /** "not_enough": the department lacks goods for the lines in `items`. */
  status: string
  items: { stockId: number; stockName: string; stockAmount: number; requestAmount: number }[]
}

export interface WriteOffDetail {
  createdAt: string
  fio: string
  fromDepartmentName: string
  /** Number of lines. */
  amount: number
  comment: string
  items: { stockName: string; amount: number; unitName: string }[]
}

export const writeoffCheck = (cafeId: number, document: WriteOffDocument) =>
  http.ask<WriteOffCheck>(apiPath`/api/cafe/${cafeId}/stock/writeoff/check`, document)

export const writeoffAdd = (cafeId: number, document: WriteOffDocument) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/writeoff/add`, document)

export const writeoffDetail = (cafeId: number, documentId: number | string) =>
  http.get<WriteOffDetail>(apiPath`/api/cafe/${cafeId}/stock/writeoff/detail/${documentId}`)
