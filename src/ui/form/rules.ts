import { quantity } from '@/core/format/quantity'
import { isOwnPhone } from '@/core/format/text'
import { useMessages } from '@/core/i18n/messages'
import { isTooFine } from './numberText'

/** "required|min_value:0", or { required: true, min_value: 0 }. */
export type Rules = string | Record<string, unknown>

/** A field's rules with one of its own kind. */
export function withRule(rules: Rules | undefined, name: string, parameter: unknown = true): Rules {
  const given = typeof rules === 'object' ? rules : Object.fromEntries(parse(rules ?? ''))
  // The field's own limit may be a lower one.
  return { [name]: parameter, ...given }
}

interface Rule {
  isKept: (value: unknown, parameters: readonly unknown[]) => boolean
  /** Names of the parameters in the message. */
  parameters?: readonly string[]
  /** Also tested on an empty field, which otherwise breaks "required" only. */
  testsEmpty?: boolean
  message?: string
}

const rules: Record<string, Rule> = {
  required: { isKept: (value) => !isEmpty(value), testsEmpty: true },
  numeric: { isKept: (value) => /^\d+$/.test(String(value)) },
  email: {
    isKept: (value) => /^[^\s@,;:<>"]+@[^\s@.,;:<>"]+(\.[^\s@.,;:<>"]+)+$/.test(String(value)),
  },
  phone: { isKept: (value) => isOwnPhone(String(value).replace(/\D/g, '')) },
  min_value: { isKept: (value, [min]) => Number(value) >= Number(min), parameters: ['min'] },
  max_value: { isKept: (value, [max]) => Number(value) <= Number(max), parameters: ['max'] },
  // "1.500" is one and a half by its number, and as a text perhaps fifteen hundred.
  cents: { isKept: (value) => !isTooFine(String(value)) },
  min: {
    isKept: (value, [length]) => String(value).length >= Number(length),
    parameters: ['length'],
  },
  max: {
    isKept: (value, [length]) => String(value).length <= Number(length),
    parameters: ['length'],
  },
  confirmed: { isKept: (value, [other]) => String(value) === String(other) },
  is_not: { isKept: (value, [other]) => value !== other },
  mimes: { isKept: isOfType },
  decimal: {
    isKept: isDecimal,
    testsEmpty: true,
    message: 'The {_field_} field must contain only decimal values',
  },
}

function isEmpty(value: unknown): boolean {
  if (Array.isArray(value)) return value.length === 0
  return value === null || value === undefined || value === false || !String(value).trim()
}

function isOfType(value: unknown, types: readonly unknown[]): boolean {
  const type = value instanceof File ? value.type : ''
  return types.some((wanted) => {
    const [kind, name] = String(wanted).toLowerCase().split('/')
    const [givenKind, givenName] = type.toLowerCase().split('/')
    return kind === givenKind && Boolean(givenName) && (name === '*' || name === givenName)
  })
}

/** At least one digit, at most `decimals` places, and perhaps an exponent behind them. */
function isDecimal(value: unknown, [decimals = '*', separator = '.']: readonly unknown[]): boolean {
  const text = String(value ?? '')
  if (Number(decimals) === 0) return /^-?\d+$/.test(text)
  const point = `\\${String(separator)}`
  const places = decimals === '*' ? '+' : `{1,${Number(decimals)}}`
  const number = `(?:\\d+(?:${point}\\d${places})?|${point}\\d${places})`
  return new RegExp(`^[+-]?${number}(?:[eE]-?\\d+)?$`).test(text)
}

function parse(given: Rules): [string, unknown[]][] {
  if (typeof given !== 'string') {
    return Object.entries(given)
      .filter(([, value]) => value !== false && value !== undefined)
      .map(([name, value]) => [name, Array.isArray(value) ? value : [value]])
  }
  return given
    .split('|')
    .filter(Boolean)
    .map((rule) => {
      const [name = '', parameters] = rule.split(/:(.*)/s)
      return [name, parameters?.split(',') ?? []]
    })
}

/** The message of the first rule that a value breaks, or nothing. */
export function brokenRule(value: unknown, given: Rules, fieldName = ''): string | undefined {
  for (const [name, parameters] of parse(given)) {
    const rule = rules[name]
    if (!rule) throw new Error(`There is no validation rule "${name}"`)
    if (isEmpty(value) && !rule.testsEmpty) continue
    if (!rule.isKept(value, parameters)) return messageOf(name, rule, parameters, fieldName)
  }
  return undefined
}

function messageOf(name: string, rule: Rule, parameters: readonly unknown[], fieldName: string) {
  // Figures are shown as they are written in fields.
  const shown = (value: unknown) => (Number(value) ? quantity(Number(value)) : String(value))
  const values = rule.parameters?.map((parameter, index) => [parameter, shown(parameters[index])])
  return useMessages().textOf(rule.message ?? `validations.${name}`, {
    ...Object.fromEntries(values ?? []),
    _field_: fieldName,
  })
}
