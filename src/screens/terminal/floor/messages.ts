import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the panel that the terminal's own catalogue lacks. */
export const floorMessages = {
  receiptIsEmpty: ['{receipt} пуст', '{receipt} is empty'],
  nothingToPay: ['Нет позиций', 'Nothing to pay'],
  waitsForServer: ['Ждём ответа сервера', 'Waiting for the server'],
  removeGuests: ['Удалить клиентов?', 'Remove guests?'],
  removeReceiptNamed: ['Удалить {receipt}?', 'Remove {receipt}?'],
  nobodys: ['Без клиента', 'No guest'],
  losesGuest: [
    'Станет общей в чеке, без клиента',
    'Will be shared on the receipt, without a guest',
  ],
  takesNext: ['Сюда попадёт следующая позиция', 'Takes the next position'],
  cancellationWaits: [
    '{department}: отмена ждёт принтера',
    '{department}: a cancellation waits for the printer',
  ],
  dropCancellation: ['Не печатать', 'Don’t print'],
} satisfies Catalogue
