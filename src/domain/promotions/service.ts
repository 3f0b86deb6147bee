import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { PriceListFolder } from '@/domain/menu/menuNodes'
import type { PricedPosition } from './coverage'
import { newPromotionForm, promotionForm, type PromotionDraft } from './forms'
import type { Coupon, Promotion } from './records'

/** The promotions of a cafe, with the price list that they are made for. */
export interface PromotionsAnswer {
  promotion?: Partial<Promotion>[]
  menuFolder?: PriceListFolder[]
  menuPosition?: PricedPosition[]
}

export const getList = (cafeId: number) =>
  http.get<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion`)

export const create = makeOnce(
  'promotion',
  (cafeId: number, promotion: PromotionDraft) =>
    http.post<PromotionsAnswer>(
      apiPath`/api/cafe/${cafeId}/promotion/add`,
      newPromotionForm(promotion),
    ),
  {
    rows: async (cafeId: number) => (await getList(cafeId)).promotion ?? [],
    isLike: (row, _, { newPhoto, ...promotion }) =>
      holds(row, {
        ...promotion,
        internalName: promotion.internalName || promotion.name,
        photo: newPhoto ?? null,
        // Somebody may have switched it on since.
        isActive: undefined,
      }),
    called: (_, { name }) => name,
  },
)

export const update = (cafeId: number, promotion: PromotionDraft) =>
  http.change<PromotionsAnswer>(
    apiPath`/api/cafe/${cafeId}/promotion/update`,
    promotionForm(promotion),
  )

export const remove = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/promotion/remove`, id),
)

export const changeActivity = (cafeId: number, change: { id: number; isActive: boolean }) =>
  http.change(apiPath`/api/cafe/${cafeId}/promotion/activate`, change)

export interface CouponWriteOff {
  /** The coupon. */
  id: number
  /** The position that it is written off for. */
  writeOffPriceId: number
}

/** A coupon is written off once: the server refuses a second time. */
export const removeCoupon = (cafeId: number, writeOff: CouponWriteOff) =>
  http.change<PromotionsAnswer>(apiPath`/api/cafe/${cafeId}/promotion/coupon/writeoff`, writeOff)

export const getByUid = (cafeId: number, uid: string) =>
  http.get<Coupon>(apiPath`/api/cafe/${cafeId}/promotion/coupon/${uid}`)
