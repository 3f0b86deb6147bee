import type { Catalogue } from '@/core/i18n/translator'

export const addressMessages = {
  addressPH: ['Город, улица, дом, офис', 'City, street, house, office'],
  postalCode: ['Индекс', 'Index'],
  region: 'Регион',
  city: ['Город', 'City'],
  street: ['Улица', 'Street'],
  house: ['Номер дома', 'House number'],
} satisfies Catalogue
