/** Thousands, parted by one sign with exactly three digits behind each, and perhaps a fraction. */
const grouped = /^([+-]?\d{1,3}(?:([.,])\d{3}(?:\2\d{3})*))((?!\2)[.,]\d*)?$/

/**
 * A typed or pasted figure with a point and without anything else: the client's own "1 500,50 ₽" as
 * well as "1.500,50". Of two different signs the last one is the decimal one, and one that comes
 * twice groups. What is no number gives null.
 */
export function plainDecimal(text: unknown): string | null {
  const typed = String(text ?? '').replace(/[\s\p{Sc}%]/gu, '')
  const [, whole = '', sign = '', fraction = ''] = grouped.exec(typed) ?? []
  // Alone, a sign with three digits behind it is the decimal one.
  const isGrouped = fraction || whole.split(sign).length > 2
  const plain = (isGrouped ? whole.replaceAll(sign, '') + fraction : typed).replace(',', '.')
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain) ? plain : null
}

/** A last group of thousands is being typed: "1,234," on its way to "1,234,567". */
export const isUnfinished = (text: string) =>
  ['0', '00', '000'].some((digits) => plainDecimal(text + digits) !== null)

export function parseDecimal(text: unknown): number | null {
  if (typeof text === 'number') return Number.isFinite(text) ? text : null
  const plain = plainDecimal(text)
  return plain === null ? null : Number(plain)
}

/** A computed quantity for display: at most two decimals, no trailing zeros. */
export function round(value: number): number {
  return Math.round(100 * value) / 100
}
