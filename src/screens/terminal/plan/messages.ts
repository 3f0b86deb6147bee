/*
 * Holds the hall plan's texts as pairs, Russian first and English second, in the Catalogue's
 * shape.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const planMessages = {
  halls: ['Схемы залов', 'Hall plans'],
  hallBefore: ['Предыдущий зал', 'Previous hall'],
  hallAfter: ['Следующий зал', 'Next hall'],
  noPlan: ['У отдела пока нет схемы зала', 'The department has no hall plan yet'],
} satisfies Catalogue
