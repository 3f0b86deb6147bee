import type { Catalogue } from '@/core/i18n/translator'

/** What a cashier is asked to look after when departments and floor may know different things. */
export const ticketMessages = {
  noOrderPrinter: [
    '{department}: для чеков не выбран принтер. Его выбирают в настройках отдела',
    '{department}: no printer is chosen for orders. Choose one in the department’s settings',
  ],
  unsentOrders: ['Не отправлено в отделы: {pieces}', 'Not sent to departments: {pieces}'],
  orderRefused: [
    '{department}: заказ не напечатан: {pieces}',
    '{department}: the order was not printed: {pieces}',
  ],
  checkOrder: [
    '{department}: проверьте, напечатан ли заказ: {pieces}',
    '{department}: check whether the order was printed: {pieces}',
  ],
  checkCancellation: [
    '{department}: проверьте, напечатана ли отмена: {pieces}',
    '{department}: check whether the cancellation was printed: {pieces}',
  ],
  checkKnown: [
    'Уже не на столе: {pieces}. Проверьте, знают ли о заказе в отделе',
    'No longer on the table: {pieces}. Check whether the department knows of the order',
  ],
  checkPaid: [
    'Уже не на столе: {pieces}. Проверьте, не оплачено ли',
    'No longer on the table: {pieces}. Check whether it has been paid',
  ],
} satisfies Catalogue
