/** Reads a typed decimal; a comma counts as the decimal point, and no number gives null. */
export function parseDecimal(text: unknown): number | null {
  if (typeof text === 'number') return Number.isFinite(text) ? text : null
  const typed = String(text ?? '')
    .trim()
    .replace(',', '.')
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(typed) ? Number(typed) : null
}

/** A computed quantity for display: at most two decimals, no trailing zeros. */
export function round(value: number): number {
  return Math.round(100 * value) / 100
}
