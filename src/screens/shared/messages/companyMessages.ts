/*
 * Holds the texts for finding a company in the state register, each a pair with Russian first and
 * English second. `satisfies` checks them against `Catalogue` without widening the keys.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const companyMessages = {
  searchLP: ['Введите ИНН или наименование ЮЛ', 'Enter TIN or legal entity name'],
  INN: ['ИНН', 'TIN'],
  OGRN: ['ОГРН', 'OGRN'],
  fromRegister: [
    'Найдите компанию в госреестре и выберите её: реквизиты заполнятся сами.',
    'Find the company in the state register and choose it: its details fill in by themselves.',
  ],
  nothingFound: [
    'Ничего не найдено. Проверьте ИНН или поищите по названию.',
    'Nothing found. Check the tax number, or search by name.',
  ],
} satisfies Catalogue
