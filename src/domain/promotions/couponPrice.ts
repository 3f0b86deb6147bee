import { roundTo } from '@/core/format/money'

interface CouponTerms {
  /** Percent. */
  discountAmount: number
  /** What the partner adds to the discount, in money. */
  partnerRewardAmountShare: number
}

/** A position that a coupon can be spent on. */
export interface CouponPosition {
  id: number
  positionName: string
  price: number
  priceWithDiscount: number
}

/** What a position costs with a coupon; it is never paid out. */
export function priceWithCoupon(price: number, coupon: CouponTerms): number {
  const { discountAmount, partnerRewardAmountShare } = coupon
  const left = price - (price * Number(discountAmount)) / 100 - Number(partnerRewardAmountShare)
  return price > 0 ? Math.max(0, roundTo(left)) : 0
}

/** What a written-off position costs without its coupon; nothing can be told from a free one. */
export function priceBeforeCoupon(price: number, coupon: CouponTerms): number | null {
  const { discountAmount, partnerRewardAmountShare } = coupon
  const part = 1 - Number(discountAmount) / 100
  return price > 0 && part > 0 ? roundTo((price + Number(partnerRewardAmountShare)) / part) : null
}
