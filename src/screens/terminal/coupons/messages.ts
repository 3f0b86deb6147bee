import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the coupons that no other screen of the terminal needs. */
export const couponMessages = {
  promotionEnded: ['Акция закончилась {day}', 'The promotion ended on {day}'],
} satisfies Catalogue
