import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { PriceListFolder } from '@/domain/menu/menuNodes'
import type { PricedPosition } from './coverage'
import type { Coupon, Promotion } from './records'

/** The promotions of a cafe, with the price list that they are made for. */
export interface PromotionsAnswer {
  promotion?: Partial<Promotion>[]
  menuFolder?: PriceListFolder[]
  menuPosition?: PricedPosition[]
}

// A phone's picture takes its time.
const upload = { timeout: 60_000 }

export const getList = (cafeId: number) =>
  http.get<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion`)

export const create = (cafeId: number, form: FormData) =>
  http.post<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion/add`, form, upload)

export const update = (cafeId: number, form: FormData) =>
  http.post<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion/update`, form, upload)

export const remove = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/promotion/remove`, { id })

export const changeActivity = (cafeId: number, change: { id: number; isActive: boolean }) =>
  http.post(apiPath`/api/cafe/${cafeId}/promotion/activate`, change)

export interface CouponWriteOff {
  /** The coupon. */
  id: number
  /** The position that it is written off for. */
  writeOffPriceId: number
}

export const removeCoupon = (cafeId: number, writeOff: CouponWriteOff) =>
  http.post<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion/coupon/writeoff`, writeOff)

export const getByUid = (cafeId: number, uid: string) =>
  http.get<Coupon>(apiPath`/api/cafe/${cafeId}/promotion/coupon/${uid}`)
