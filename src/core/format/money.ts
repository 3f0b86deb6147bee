import { useDeviceStore } from '@/core/device/store'

/** The one function that rounds money: halves go away from zero. */
export function roundTo(value: number, digits = 2): number {
  return Number(value.toFixed(digits))
}

export function sumOf<T>(items: readonly T[], amountOf: (item: T) => number): number {
  return roundTo(items.reduce((sum, item) => sum + amountOf(item), 0))
}

interface CurrencyFormat {
  symbol: string
  thousands: string
  decimal: string
  isSymbolFirst: boolean
}

// A no-break blank keeps an amount on one line.
const formats: Record<string, CurrencyFormat> = {
  RUB: { symbol: '₽', thousands: '\u00a0', decimal: ',', isSymbolFirst: false },
  USD: { symbol: '$', thousands: '.', decimal: ',', isSymbolFirst: true },
}

/**
 * An amount in the display currency: "1 234,50 ₽", without kopecks where amounts are only compared.
 * What is no number shows as it is.
 */
export function money(value: number | string | null | undefined, digits: 0 | 2 = 2): string {
  const amount = Number(value ?? 0)
  if (!Number.isFinite(amount)) return String(value)
  const { name, symbol } = useDeviceStore().currency
  const format = formats[name] ?? { ...formats.RUB!, symbol }
  const [whole = '0', decimals] = Math.abs(roundTo(amount, digits)).toFixed(digits).split('.')
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, format.thousands)
  const figures = decimals ? grouped + format.decimal + decimals : grouped
  const text = format.isSymbolFirst
    ? `${format.symbol}\u00a0${figures}`
    : `${figures}\u00a0${format.symbol}`
  return roundTo(amount, digits) < 0 ? `-${text}` : text
}
