import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { MenuFolder, MenuPosition } from './priceList'

export interface NamedEntry {
  id: number
  name: string
}

/** The whole price list, with the stock that its positions use up and all they choose from. */
export interface PriceListAnswer {
  menuFolder?: Partial<MenuFolder>[]
  menuPosition?: Partial<MenuPosition>[]
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  department?: NamedEntry[]
  userCompany?: { legalEntityId: number; name: string }[]
  taxForm?: NamedEntry[]
  taxRate?: NamedEntry[]
  barcodeType?: NamedEntry[]
}

interface WriteAnswer {
  menuData?: PriceListAnswer
}

export const getPriceList = (cafeId: number) =>
  http.get<PriceListAnswer>(apiPath`/api/cafe/${cafeId}/price`)

export const storePosition = (cafeId: number, form: FormData) =>
  http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/position/add`, form)

export const updatePosition = (cafeId: number, form: FormData) =>
  http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/position/update`, form)

export const removePosition = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/price/position/delete`, { id })

export const storeFolder = (cafeId: number, form: FormData) =>
  http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/folder/add`, form)

export const updateFolder = (cafeId: number, form: FormData) =>
  http.post<WriteAnswer>(apiPath`/api/cafe/${cafeId}/price/folder/update`, form)

export const removeFolder = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/price/folder/delete`, { id })
