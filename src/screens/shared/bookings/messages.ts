import type { Catalogue } from '@/core/i18n/translator'

export const bookingListMessages = {
  seated: ['На месте', 'Seated'],
} satisfies Catalogue
