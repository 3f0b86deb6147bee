import { serverDay, utcToLocal } from '@/core/format/utc'
import { sameValue } from '@/core/values'

type ConditionOperator =
  '&&' | '||' | '===' | '!==' | '<>' | '>=' | '<=' | 'startsWith' | 'endsWith' | 'includes' | 'in'

/** One test of a record's field, and how it joins the result of those before it. */
export interface FilterCondition {
  fieldName: string
  operator: ConditionOperator
  value: unknown
  logicalOperator: '&&' | '||'
}

type Test = (field: never, value: never) => boolean

const isText = (value: unknown) => typeof value === 'string'
const bareDay = /^\d{4}-\d\d-\d\d$/

/** A moment lies in a period by the day that it is shown under, whatever its time of day. */
function ordered(field: unknown, value: unknown): [unknown, unknown] {
  const isDay = isText(field) && isText(value) && bareDay.test(value as string)
  return isDay ? [utcToLocal(field as string, serverDay), value] : [field, value]
}

function compares(test: (field: never, value: never) => boolean): Test {
  return (field, value) => {
    const [a, b] = ordered(field, value)
    // Different kinds have no order among each other.
    return (
      typeof a === typeof b && (isText(a) || typeof a === 'number') && test(a as never, b as never)
    )
  }
}

const tests: Record<ConditionOperator, Test> = {
  '&&': (field, value) => Boolean(field && value),
  '||': (field, value) => Boolean(field || value),
  '===': (field, value) => sameValue(field, value),
  '!==': (field, value) => !sameValue(field, value),
  '<>': (field, value) => !sameValue(field, value),
  '>=': compares((field, value) => field >= value),
  '<=': compares((field, value) => field <= value),
  startsWith: (field: unknown, value: unknown) =>
    isText(field) && isText(value) && (field as string).startsWith(value as string),
  endsWith: (field: unknown, value: unknown) =>
    isText(field) && isText(value) && (field as string).endsWith(value as string),
  includes: contains,
  in: (field, value) => contains(value, field),
}

function contains(whole: unknown, part: unknown): boolean {
  if (Array.isArray(whole)) return whole.includes(part)
  return isText(whole) && isText(part) && (whole as string).includes(part as string)
}

/**
 * Whether a record stays. The conditions fold from left to right without precedence, so one with
 * "||" joins everything before it; an empty list keeps every record.
 */
export function keepsRecord(record: object, conditions: readonly FilterCondition[]): boolean {
  let result = true
  conditions.forEach(({ fieldName, operator, value, logicalOperator }, index) => {
    const field = (record as Record<string, unknown>)[fieldName]
    const isKept = tests[operator](field as never, value as never)
    if (index === 0) result = isKept
    else result = logicalOperator === '||' ? result || isKept : result && isKept
  })
  return result
}
