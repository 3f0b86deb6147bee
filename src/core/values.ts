/** Whether a text contains the searched one, taken literally and without regard to case. */
export function matchesText(text: unknown, search: string): boolean {
  return String(text ?? '')
    .toLocaleLowerCase()
    .includes(search.toLocaleLowerCase())
}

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
