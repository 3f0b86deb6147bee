import dayjs from 'dayjs'
import { localClock, serverDay } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { withDefaults } from '@/core/records'

/** What a promotion is bound to. */
const PromotionTarget = { toReceipt: 'receipt', toCustomer: 'customer' } as const
type PromotionTarget = (typeof PromotionTarget)[keyof typeof PromotionTarget]

export interface Promotion {
  id: number | null
  name: string
  /** "YYYY-MM-DD"; a promotion without an end has no `dateEnd`. */
  dateStart: string
  dateEnd: string
  /** What the staff call it. */
  internalName: string
  description: string
  photo: string | null
  promotionTimeStart: string
  promotionTimeEnd: string
  promotionPriceIds: number[]
  promotionFolderIds: number[]
  enshrined: PromotionTarget
  /** Percent. */
  discountAmount: number
  typeId: number
  /** An amount of the cafe's currency. */
  partnerReward: number
  guestRewardId: number
  typeName: string
  isUnlimited: boolean
  isActive: boolean
}

/** The forms send the fields in this order. */
export function makePromotion(source?: Partial<Promotion>): Promotion {
  return withDefaults<Promotion>(source, {
    id: null,
    name: '',
    dateStart: '',
    dateEnd: '',
    internalName: '',
    description: '',
    photo: null,
    promotionTimeStart: '',
    promotionTimeEnd: '',
    promotionPriceIds: [],
    promotionFolderIds: [],
    enshrined: PromotionTarget.toReceipt,
    discountAmount: 0,
    typeId: 0,
    partnerReward: 0,
    guestRewardId: 0,
    typeName: '',
    isUnlimited: false,
    isActive: false,
  })
}

/** By the server's clock: that of a device may be a day ahead. */
export const cafeToday = () => localClock(serverNow()).format(serverDay)

/** Why no coupon of a promotion can be used, if none can. */
export function stopOf({ isActive, dateStart, dateEnd }: Promotion) {
  if (!isActive) return 'isOff'
  if (dateStart > cafeToday()) return 'isToCome'
  return dateEnd && dateEnd < cafeToday() ? 'hasEnded' : undefined
}

/** Whole days from the first day to the last; null for a promotion without both. */
export function expirationDateInDays({ dateStart, dateEnd }: Promotion): number | null {
  return dateStart && dateEnd ? dayjs.utc(dateEnd).diff(dayjs.utc(dateStart), 'day') : null
}

/** A coupon in the list of all coupons. */
export interface CouponRow {
  uid: string
  promotionId: number
  /** The promotion's name. */
  name: string
  clientId: number
  firstName: string
  lastName: string
  /** When the client got it. */
  dateStart: string
  /** Empty while the coupon can still be used. */
  dateWriteOff: string | null
  checkNumber: number | string | null
  receiptIdWriteOff: number | null
}

export interface Coupon extends Omit<CouponRow, 'checkNumber'> {
  id: number
  partnerRewardAmount: number
  /** The part of it that makes the discount larger. */
  partnerRewardAmountShare: number
  writeOffUserId: number | null
  writeOffFirstName: string | null
  writeOffLastName: string | null
  positionName: string | null
  pricePromotionCoupon: number | null
}
