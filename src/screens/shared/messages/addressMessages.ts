/*
 * Holds the labels and hints for entering an address, as Russian and English pairs or one lone
 * string. `satisfies` checks the shape and keeps the exact keys.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const addressMessages = {
  addressPH: ['Город, улица, дом, офис', 'City, street, house, office'],
  chooseAddress: [
    'Выберите адрес из списка. Нет нужного дома? Выберите улицу и впишите номер сами',
    'Choose the address from the list. Is the house missing? Choose the street and type the number',
  ],
  postalCode: ['Индекс', 'Index'],
  region: 'Регион',
  city: ['Город', 'City'],
  street: ['Улица', 'Street'],
  house: ['Номер дома', 'House number'],
} satisfies Catalogue
