/**
 * A search as it was meant: without blanks at its ends, and a phone number as it is stored, however
 * its first digit was written.
 */
export function searchedText(typed: string): string {
  const text = typed.trim()
  const isPhone = /^[\d\s()+-]+$/.test(text) && text.replace(/\D/g, '').length === 11
  return isPhone ? text.replace(/^(\D*)8/, '$17') : text
}

/** People type е for ё. */
const plain = (text: string) => text.toLocaleLowerCase().replaceAll('ё', 'е')

/** Whether a text contains the searched one, taken literally and without regard to case. */
export function matchesText(text: unknown, search: string): boolean {
  const given = plain(String(text ?? ''))
  // A barcode may begin with the 8 that a phone number has lost.
  return given.includes(plain(search.trim())) || given.includes(plain(searchedText(search)))
}

export const beginsWithText = (text: string, start: string) =>
  plain(text.trim()).startsWith(plain(start))

/** The server sends ids as numbers, the address as texts: 5 equals "5", but "" is not 0. */
export function sameValue(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (isNothing(a) || isNothing(b)) return false
  return typeof a !== 'object' && typeof b !== 'object' && String(a) === String(b)
}

function isNothing(value: unknown): boolean {
  return value === null || value === undefined || value === ''
}

/** A copy of the list without the value, or with it at the end. */
export function toggleValue<T>(list: readonly T[], value: T): T[] {
  return list.includes(value) ? list.filter((one) => one !== value) : [...list, value]
}
