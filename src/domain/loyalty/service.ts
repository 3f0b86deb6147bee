import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { PriceListFolder, PriceListPosition } from '@/domain/menu/menuNodes'
import type { LoyaltyProgram } from './records'

export interface LoyaltyAnswer {
  loyaltyPrograms?: Partial<LoyaltyProgram>[]
  menuFolder?: PriceListFolder[]
  menuPosition?: PriceListPosition[]
}

export const getLoyalty = (cafeId: number) =>
  http.get<LoyaltyAnswer>(apiPath`/api/cafe/${cafeId}/loyalty`)

/** Makes a program, or changes the one whose id it has. */
export const saveProgram = (cafeId: number, program: LoyaltyProgram) =>
  http.post(apiPath`/api/cafe/${cafeId}/loyalty/add`, program)

export const removeProgram = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/loyalty/delete`, { id })

export const setDefault = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/loyalty/default`, { id })
