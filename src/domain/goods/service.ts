import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { NamedEntry } from '@/domain/stock/service'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { JournalEntry, lineBody, MovementDetail, SupplyDetail } from './records'

type LineBody = ReturnType<typeof lineBody>

export interface MoneyAccount {
  id: number
  accountName: string
  legalEntityId: number
}

export interface GoodsAnswer {
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  balance?: MoneyAccount[]
  getSuppliers?: { id: number; name_alias: string }[]
  productionArea?: (NamedEntry & { deletedAt?: string | null })[]
  legalEntity?: (NamedEntry & { inn: string })[]
}

export interface SupplyDocument {
  id: number
  legalEntityId: number
  departmentId: number
  /** UTC, as `date`. */
  receiptDate: string
  suppliersId: number
  /** The account that pays; 0 is none. */
  balanceId: number
  comment: string
  totalSum: number
  operation: string
  data: LineBody[]
  date: string
  _id: string
}

/** Goods without a supply: a displacement as a document of its own kind, or a surplus. */
export interface MovementDocument {
  id: number
  amount: number
  /** 1 is a displacement, 4 a posting. */
  stockOperationId: number
  userCompanyId: number
  departmentId: number
  /** UTC. */
  receiptDate: string
  suppliersId: number
  departmentFromId: number
  departmentToId: number
  balanceId: number
  comment: string
  totalSum: number
  operation: string
  status: string
  data: LineBody[]
  supplyDate: string
  legalEntityId: number
  _id: string
}

export interface DepartmentDisplacement {
  departmentFrom: number
  departmentTo: number
  data: { stockId: number; amount: number | null }[]
  comment: string
}

export interface SupplyChange {
  supplyId: number
  data: LineBody[]
  balanceId: number
  comment: string
}

export const get = (cafeId: number) =>
  http.get<GoodsAnswer>(apiPath`/api/cafe/${cafeId}/stock/receipt`)

/** The journal; the days are "YYYY-MM-DD". */
export const getList = async (cafeId: number, dateFrom: string, dateTo: string) => {
  const path = apiPath`/api/cafe/${cafeId}/stock/receipt`
  const { history } = await http.ask<{ history?: JournalEntry[] }>(path, { dateFrom, dateTo })
  return history ?? []
}

export const getSupplyDetail = (cafeId: number, supplyId: number) =>
  http.get<SupplyDetail>(apiPath`/api/cafe/${cafeId}/stock/supply/detail/${supplyId}`)

export const getMovingDetail = (cafeId: number, documentId: number) =>
  http.get<MovementDetail>(apiPath`/api/cafe/${cafeId}/stock/moving/detail/${documentId}`)

export const addReceipt = (cafeId: number, document: SupplyDocument | MovementDocument) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/supply/add`, document)

export const addPosting = (cafeId: number, document: MovementDocument) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/posting/add`, document)

export const createDisplacementDepartment = (cafeId: number, document: DepartmentDisplacement) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/moving/add`, document)

export const updateReceipt = (cafeId: number, change: SupplyChange) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/supply/update`, change)

export const deleteReceipt = (cafeId: number, supplyId: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/supply/delete`, { supplyId })
