/** A whole number of the country's own, with the 8 that people write at home or the 7 of abroad. */
export const isOwnPhone = (digits: string) => /^[78]\d{10}$/.test(digits)

/** "+7 (000) 555 00 01"; a foreign number keeps its digits together, and half a one is as it is. */
export function phone(value: string | number | null | undefined): string {
  const digits = String(value ?? '').replace(/\D/g, '')
  if (!isOwnPhone(digits)) return digits.length < 11 ? digits : `+${digits}`
  return digits.replace(/^\d(\d{3})(\d{3})(\d{2})(\d{2})$/, '+7 ($1) $2 $3 $4')
}

/** For a link that calls. People write the 8 of calls at home; from everywhere it is a 7. */
export const phoneLink = (number: string | number) =>
  `tel:+${String(number)
    .replace(/\D/g, '')
    .replace(/^8(?=\d{10}$)/, '7')}`

export function cut(text: string | null | undefined, length: number): string {
  if (!text) return ''
  return text.length > length ? `${text.slice(0, length)}...` : text
}

export function capitalizeFirst(text: unknown): string {
  return typeof text === 'string' ? text.charAt(0).toUpperCase() + text.slice(1) : ''
}

export function joinField<T>(list: readonly T[], field: keyof T): string {
  return list.map((item) => item[field]).join(', ')
}

/** Last, first and middle name; the blanks between them stay when a part is missing. */
export function formatFullName(first?: string, middle?: string, last?: string): string {
  return `${last || ''} ${first || ''} ${middle || ''}`
}

/** An address from outside, as a link only when it is one of the web. */
export function webLink(address: string | null | undefined): string | undefined {
  return /^https?:\/\//i.test(address ?? '') ? address! : undefined
}
