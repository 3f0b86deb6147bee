import { locale } from '@/core/i18n/translator'

/** One for each language: making it costs more than a hundred uses. */
const formats: Record<string, Intl.NumberFormat> = {}

/**
 * An amount of goods with all its decimals: "2 500", "0,125". A comma between thousands would read
 * as the decimal sign when it is typed again.
 */
export function quantity(amount: number | null | undefined): string {
  const format = (formats[locale.value] ??= new Intl.NumberFormat(locale.value, {
    maximumFractionDigits: 10,
  }))
  return format
    .formatToParts(amount ?? 0)
    .map(({ type, value }) => (type === 'group' ? '\u00a0' : value))
    .join('')
}
