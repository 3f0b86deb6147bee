import { roundTo } from '@/core/format/money'

interface CouponTerms {
  /** Percent. */
  discountAmount: number
  /** What the partner adds to the discount, in money. */
  partnerRewardAmountShare: number
}

/** What a position costs with a coupon; it is never paid out. */
export function priceWithCoupon(price: number, coupon: CouponTerms): number {
  const { discountAmount, partnerRewardAmountShare } = coupon
  const left = price - (price * Number(discountAmount)) / 100 - Number(partnerRewardAmountShare)
  return price > 0 ? Math.max(0, roundTo(left)) : 0
}
