import { isUnfinished, parseDecimal, plainDecimal } from '@/core/format/numbers'
import { roundTo } from '@/core/format/money'

interface NumberLimits {
  min?: number
  /** Emit numbers; else the typed text. */
  formatToNumber: boolean
}

type TypedNumber =
  /** A new value; the text stays as typed while the field has the focus. */
  | { kind: 'accepted'; value: number | string }
  /** The text isn't to stay: the last accepted one comes back. */
  | { kind: 'refused' }
  /** Still too small or unfinished, but more digits may come: told when the focus leaves. */
  | { kind: 'waiting' }

/** A lone decimal sign is the beginning of a figure. */
const numberIn = (text: string) => (/^\s*[.,]?\s*$/.test(text) ? 0 : parseDecimal(text))

/** What a change of a number field's text means. */
export function readTyped(text: string, limits: NumberLimits): TypedNumber {
  const number = numberIn(text)
  // Signs and exponents are refused, pasted ones too.
  if (/[-+]/.test(text) || (number === null && !isUnfinished(text))) return { kind: 'refused' }
  if (number === null || (limits.min !== undefined && number < limits.min))
    return { kind: 'waiting' }
  return {
    kind: 'accepted',
    value: limits.formatToNumber ? number : (plainDecimal(text) ?? ''),
  }
}

/** "1,500" is one and a half, though some mean 1500 by it: money has two decimals at most. */
export const isTooFine = (text: string) => /\.\d{3}/.test(plainDecimal(text) ?? '')

/** Whether a typed text reads as the value, so that "1.0" may stay while 1 is bound. */
export function readsAs(text: string, value: unknown): boolean {
  const number = numberIn(text)
  const bound = value === '' || value === null || value === undefined ? 0 : parseDecimal(value)
  return number !== null && bound !== null && roundTo(number) === roundTo(bound)
}

/** Takes a refused change back; the caret stays where the typing was. */
export function putBack(field: HTMLInputElement, text: string): void {
  const caret = Math.max(0, (field.selectionStart ?? 0) - (field.value.length - text.length))
  field.value = text
  field.setSelectionRange(caret, caret)
}
