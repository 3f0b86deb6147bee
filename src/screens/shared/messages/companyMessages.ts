import type { Catalogue } from '@/core/i18n/translator'

export const companyMessages = {
  searchLP: ['Введите ИНН или наименование ЮЛ', 'Enter TIN or legal entity name'],
  INN: ['ИНН', 'TIN'],
  OGRN: ['ОГРН', 'OGRN'],
  nothingFound: ['Ничего не найдено', 'Nothing found'],
} satisfies Catalogue
