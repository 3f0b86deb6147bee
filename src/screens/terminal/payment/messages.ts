import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the payment screen that no other screen of the terminal needs. */
export const paymentMessages = {
  paymentMismatch: [
    'Сумма оплаты не равна сумме чека: не хватает {sum}',
    'The payment does not match the receipt: {sum} missing',
  ],
  byDeposit: ['депозит {sum}', 'deposit {sum}'],
  freeQuestion: ['Закрыть чек #{receipt} без оплаты?', 'Close receipt #{receipt} without payment?'],
  freeWarning: [
    'Сумма чека {sum}. Отменить это будет нельзя.',
    'It comes to {sum}. This can’t be undone.',
  ],
  depositElsewhere: ['не принимается в оплату этого чека', 'can’t pay this receipt'],
  closedElsewhere: ['Чек закрыт на другом устройстве', 'Closed on another device'],
  paymentTakenBack: [
    'Расчёт этого чека отменён на другом устройстве',
    'The payment of this receipt was taken back on another device',
  ],
  receiptChanged: ['Чек изменился. Проверьте сумму', 'The receipt has changed. Check the amount'],
  unknownTaxRate: [
    'Неизвестная налоговая ставка у позиции «{name}». Оплата не отправлена',
    'Unknown tax rate of the position "{name}". The payment was not sent',
  ],
  printerElsewhere: [
    'Принтер пречеков настроен для приложения на телефоне. Выберите другой в настройках принтеров',
    'The bill printer is set up for the phone app. Choose another one in the printer settings',
  ],
  leftToPay: ['К оплате', 'Left to pay'],
  discountByProgram: ['Скидку даёт программа лояльности', 'The loyalty program gives the discount'],
  discountOrBonuses: [
    'С бонусной программой скидка вручную недоступна',
    'With a bonus program there is no discount by hand',
  ],
  onlyFiscal: [
    'На этот счёт идут только позиции фискального чека',
    'This account takes only what is on the fiscal receipt',
  ],
  onlyNonFiscal: [
    'На этот счёт идут только позиции вне фискального чека: в его настройках не отмечена «Фискализация»',
    'This account takes only what is not on the fiscal receipt: “Fiscalization” isn’t ticked in its settings',
  ],
  registerMissing: [
    'ККМ не настроена: фискального чека не будет',
    'No fiscal printer set up: no fiscal receipt',
  ],
  registerSilent: [
    'ККМ не отвечает: чек может не напечататься',
    'The fiscal printer is silent: the receipt may fail',
  ],
  nothingToPay: ['Нет чеков к оплате', 'No receipts to pay'],
  previousReceipt: ['Предыдущий чек', 'Previous receipt'],
  nextReceipt: ['Следующий чек', 'Next receipt'],
} satisfies Catalogue
