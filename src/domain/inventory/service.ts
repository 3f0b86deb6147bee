import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { InventoryRecord } from './records'

export interface InventoryDepartment {
  id: number
  name: string
  /** Set once it has been removed. */
  deletedAt: string | null
}

export interface InventoryAnswer {
  /** The newest comes first. */
  inventory?: Partial<InventoryRecord>[]
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  productionArea?: InventoryDepartment[]
  /** Only "closed" allows an inventory to begin or to end. */
  statusCafe?: string
  statusInv?: string
}

/** What an inventory is begun with. */
export interface InventoryStart {
  departmentId: number
  invName: string
  stockFolder: { id: number }[]
}

export const getInventoryData = (cafeId: number) =>
  http.get<InventoryAnswer>(apiPath`/api/cafe/${cafeId}/stock/inventory`)

export const createNewInventory = (cafeId: number, start: InventoryStart) =>
  http.post<Partial<InventoryRecord>>(apiPath`/api/cafe/${cafeId}/stock/inventory/create`, start)

export const saveCurrentInventory = (cafeId: number, record: InventoryRecord) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/inventory/update`, record)
