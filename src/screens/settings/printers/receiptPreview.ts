import type { BillPreview } from '@/domain/cafe/records'

/** Characters in a line of the receipt printers. */
export const lineWidth = 30

const rule = (sign: string) => sign.repeat(lineWidth)
const between = (left: string, right: string) =>
  left + right.padStart(Math.max(lineWidth - left.length, right.length + 1))
const row = (name: string, quantity: string, amount: string) =>
  name.padEnd(12) + quantity.padStart(6) + amount.padStart(12)

const cashiers: Record<string, string> = { name: 'Ольга', fio: 'Зимина О. П.' }

/** A sample receipt as it comes out above the review picture; its total stands apart, in bold. */
export function receiptPreview({ billHeader, billFIO }: BillPreview) {
  const cashier = cashiers[billFIO]
  return {
    top: [
      rule('*'),
      ...billHeader,
      rule('*'),
      'Чек № 123',
      'Открыт: 18.03.2019 17:11:50',
      'Закрыт: 18.03.2019 17:11:50',
      rule('-'),
      row('Товар', 'Кол-во', 'Сумма'),
      rule('-'),
      'Мясо по Вьетнамски',
      row('', '2', '1000.00'),
      'Пицца',
      row('', '1', '450.00'),
      'Кофе капучино',
      row('', '2', '200.00'),
      rule('='),
      between('Скидка', '100.00'),
    ].join('\n'),
    total: between('ИТОГО', '1550.00'),
    bottom: [...(cashier ? [`Кассир: ${cashier}`] : []), rule('*')].join('\n'),
  }
}
