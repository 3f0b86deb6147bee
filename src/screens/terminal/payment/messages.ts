import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the payment screen that no other screen of the terminal needs. */
export const paymentMessages = {
  ru: {
    paymentMismatch: 'Сумма оплаты не равна сумме чека',
    receiptClosed: 'Чек уже закрыт. Проверьте фискальный чек',
    paymentTakenBack: 'Расчёт этого чека отменён на другом устройстве',
    receiptChanged: 'Чек изменился. Проверьте сумму',
    unknownTaxRate: 'Неизвестная налоговая ставка у позиции «{name}». Оплата не отправлена',
    nothingToPay: 'Нет чеков к оплате',
    previousReceipt: 'Предыдущий чек',
    nextReceipt: 'Следующий чек',
  },
  en: {
    paymentMismatch: 'The payment does not match the receipt',
    receiptClosed: 'The receipt is already closed. Check the fiscal receipt',
    paymentTakenBack: 'The payment of this receipt was taken back on another device',
    receiptChanged: 'The receipt has changed. Check the amount',
    unknownTaxRate: 'Unknown tax rate of the position "{name}". The payment was not sent',
    nothingToPay: 'No receipts to pay',
    previousReceipt: 'Previous receipt',
    nextReceipt: 'Next receipt',
    goTerminal: 'Terminal',
  },
} satisfies Catalogue
