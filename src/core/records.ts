import { toRaw } from 'vue'

export type EditMode = 'read' | 'edit'

export interface DefaultsOptions<T> {
  /** Fields that keep a given false, 0 or empty text; only a missing value takes the default. */
  keep?: readonly (keyof T)[]
  /** Fields whose digits are a name, though none is written as 0: "7701234567". */
  texts?: readonly (keyof T)[]
}

/**
 * Builds a record from an answer: a field takes the answer's value when there is one, else its
 * default. Fields that the table doesn't name are dropped. A server may write figures and flags as
 * its database does, "1.00" and "0": the default tells what is meant.
 */
export function withDefaults<T extends object>(
  source: Partial<Record<keyof T, unknown>> | null | undefined,
  defaults: T,
  { keep = [], texts = [] }: DefaultsOptions<T> = {},
): T {
  const record = {} as T
  for (const field of Object.keys(defaults) as (keyof T)[]) {
    const usual = defaults[field]
    let value = source?.[field]
    if (typeof value === 'string' && typeof usual !== 'string' && !texts.includes(field)) {
      value = readAs(usual, value)
    }
    // What is on by default can be switched off.
    const counts = usual === true || keep.includes(field)
    const isGiven = counts ? value !== null && value !== undefined : Boolean(value)
    record[field] = (isGiven ? value : copyOf(usual)) as T[keyof T]
  }
  return record
}

/** A text as the number or the yes or no that it stands for; any other stays as it came. */
function readAs(usual: unknown, text: string): unknown {
  if (typeof usual === 'boolean') return !['', '0', 'false'].includes(text)
  const number = typeof usual === 'number' && text.trim() ? Number(text) : NaN
  return Number.isNaN(number) ? text : number
}

/** Plain data all the way down; files and dates stay what they are. */
export function copyOf<T>(value: T): T {
  // Most values are plain ones, and a price list has 100,000 of them.
  if (typeof value !== 'object' || value === null) return value
  const raw = toRaw(value)
  if (Array.isArray(raw)) return raw.map(copyOf) as T
  if (Object.getPrototypeOf(raw) !== Object.prototype) return raw
  return Object.fromEntries(Object.entries(raw).map(([key, one]) => [key, copyOf(one)])) as T
}

/** The value at a path such as "client.name" or "phones[0]". */
export function valueAt(record: unknown, path: string): unknown {
  return path
    .split(/[.[\]]+/)
    .filter(Boolean)
    .reduce<unknown>((value, key) => (value as Record<string, unknown> | undefined)?.[key], record)
}
