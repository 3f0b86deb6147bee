import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the clients' tab that the terminal's own catalogue lacks. */
export const floorClientsMessages = {
  detachBracelet: ['Отсоединить от браслета', 'Detach NFC'],
  detachFromReceipt: ['Отсоединить от чека', 'Detach from receipt'],
  seatClient: ['Добавить гостем', 'Add as a guest'],
  alreadyInBooking: ['Уже в брони', 'Booked already'],
  hasApp: ['Есть приложение', 'Has the app'],
  finishClient: ['Сначала сохраните или закройте форму', 'Save or close the form first'],
  finishPayment: [
    'Браслет: {name}. Сначала завершите оплату',
    'Bracelet: {name}. Finish the payment first',
  ],
  newClientTitle: ['Новый клиент', 'New client'],
} satisfies Catalogue
