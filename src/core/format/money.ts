import { useDeviceStore } from '@/core/device/store'

/** What a sum may be at the most; a scanned barcode is no sum. */
export const mostMoney = 999_999_999.99

/** The one function that rounds money; the server rounds the same way, 1.005 to 1.00 included. */
export function roundTo(value: number, digits = 2): number {
  return Number(Number(value).toFixed(digits))
}

/** What can be booked as it stands: the server cuts down what has more decimals. */
export const isSum = (price: number) =>
  price >= 0 && price <= mostMoney && roundTo(price) === Number(price)

export function sumOf<T>(items: readonly T[], amountOf: (item: T) => number): number {
  return roundTo(items.reduce((sum, item) => sum + Number(amountOf(item)), 0))
}

/** Currencies whose sign stands before the amount. */
const signsFirst = ['USD']

/**
 * An amount in the display currency: "1 234,50 ₽", without kopecks where amounts are only compared.
 * What is no number shows as it is.
 */
export function money(value: number | string | null | undefined, digits: 0 | 2 = 2): string {
  const amount = Number(value ?? 0)
  if (!Number.isFinite(amount)) return String(value)
  const { name, symbol } = useDeviceStore().currency
  const [whole = '0', decimals] = Math.abs(roundTo(amount, digits)).toFixed(digits).split('.')
  // A no-break blank keeps an amount on one line, and no field takes it for a decimal sign.
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, '\u00a0')
  const figures = decimals ? `${grouped},${decimals}` : grouped
  const text = signsFirst.includes(name) ? `${symbol}\u00a0${figures}` : `${figures}\u00a0${symbol}`
  return roundTo(amount, digits) < 0 ? `-${text}` : text
}
