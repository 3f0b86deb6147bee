/*
 * Russian and English texts of the booking list; {count} holds a number's place.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const bookingListMessages = {
  showPast: ['Прошедшие: {count}', 'Past: {count}'],
  hidePast: ['Скрыть прошедшие', 'Hide past ones'],
  seated: ['На месте', 'Seated'],
} satisfies Catalogue
