import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the sales of a shift. */
export const salesMessages = {
  name: ['Наименование', 'Name'],
  price: ['Цена', 'Price'],
  sum: ['Сумма', 'Sum'],
  total: ['Итого', 'Total'],
  toFolder: ['По папкам', 'Group folder'],
} satisfies Catalogue
