import type { Catalogue } from '@/core/i18n/translator'

/** Texts of what happens on the floor beside any screen. */
export const floorMessages = {
  notSold: ['Не продано: {pieces}', 'Not sold: {pieces}'],
  salesWait: [
    'Нет соединения. Проданное отправится, как только оно появится',
    'No connection. What was sold will be sent as soon as there is one',
  ],
  checkCancellation: [
    '{department}: проверьте, напечатана ли отмена: {pieces}',
    '{department}: check whether the cancellation was printed: {pieces}',
  ],
} satisfies Catalogue
