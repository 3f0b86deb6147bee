import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the sales of a shift. */
export const salesMessages = {
  ru: {
    name: 'Наименование',
    price: 'Цена',
    sum: 'Сумма',
    total: 'Итого',
    toFolder: 'По папкам',
  },
  en: {
    name: 'Name',
    price: 'Price',
    sum: 'Sum',
    total: 'Total',
    toFolder: 'Group folder',
  },
} satisfies Catalogue
