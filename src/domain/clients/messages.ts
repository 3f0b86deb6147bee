import type { Catalogue } from '@/core/i18n/translator'

/** What the movements of a deposit are called when one of them is in doubt. */
export const depositMessages = {
  replenishment: ['Пополнение депозита, {sum}', 'Paid into the deposit, {sum}'],
  withdraw: ['Списание с депозита, {sum}', 'Taken off the deposit, {sum}'],
} satisfies Catalogue

export const mergeMessages = {
  notesNotKept: [
    'Не перенеслось в карточку {name}, внесите сами: {notes}',
    'Not carried over to the card of {name}, enter it yourself: {notes}',
  ],
} satisfies Catalogue

export const clientTexts = {
  notFound: ['Клиент не найден', 'There is no such client'],
} satisfies Catalogue
