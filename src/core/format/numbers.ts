/**
 * A typed or pasted figure with a point and without anything else: the client's own "1 500,50 ₽" as
 * well as "1.500,50". Of two different signs the last one is the decimal one, and one that comes
 * twice groups. What is no number gives null.
 */
export function plainDecimal(text: unknown): string | null {
  const typed = String(text ?? '').replace(/[\s\p{Sc}%]/gu, '')
  const signs = typed.match(/[.,]/g) ?? []
  const last = signs.at(-1)
  const isDecimal = signs.filter((sign) => sign === last).length === 1
  const at = isDecimal ? typed.lastIndexOf(last!) : typed.length
  const plain = typed.slice(0, at).replace(/[.,]/g, '') + typed.slice(at).replace(',', '.')
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain) ? plain : null
}

export function parseDecimal(text: unknown): number | null {
  if (typeof text === 'number') return Number.isFinite(text) ? text : null
  const plain = plainDecimal(text)
  return plain === null ? null : Number(plain)
}

/** A computed quantity for display: at most two decimals, no trailing zeros. */
export function round(value: number): number {
  return Math.round(100 * value) / 100
}
