import { toRaw } from 'vue'

export type EditMode = 'read' | 'edit'

interface DefaultsOptions<T> {
  /** Fields that keep a given false, 0 or empty text; only a missing value takes the default. */
  keep?: readonly (keyof T)[]
  /** Fields whose digits are a name, such as a tax number, though their default is 0. */
  texts?: readonly (keyof T)[]
}

/**
 * Builds a record from an answer: a field takes the answer's value when there is one, else its
 * default. Fields that the table doesn't name are dropped.
 */
export function withDefaults<T extends object>(
  source: Partial<Record<keyof T, unknown>> | null | undefined,
  defaults: T,
  { keep = [], texts = [] }: DefaultsOptions<T> = {},
): T {
  const record = {} as T
  for (const field of Object.keys(defaults) as (keyof T)[]) {
    const usual = defaults[field]
    const given = source?.[field]
    // Mostly it is written as meant, and a price list has 100,000 values.
    const isAsMeant = typeof given === typeof usual || texts.includes(field)
    const value = isAsMeant ? given : meant(given, usual)
    // What is on by default can be switched off.
    const counts = usual === true || keep.includes(field)
    const isGiven = counts ? value !== null && value !== undefined : Boolean(value)
    record[field] = (isGiven ? value : copyOf(usual)) as T[keyof T]
  }
  return record
}

/** Reads an answer that is kept whole; only fields that the table names may come in another form. */
export function asMeant<T extends object>(answer: T, usual: Partial<T>): T {
  // Read as an empty record, an answer without content would be saved as one.
  if (answer === undefined) return answer
  const read = { ...answer }
  for (const field of Object.keys(usual) as (keyof T)[]) {
    if (read[field] !== undefined) read[field] = meant(read[field], usual[field]) as T[keyof T]
  }
  return read
}

/**
 * A server may write figures and flags as its database does, "1.00" and "0", and null for an empty
 * list: what usually stands in a field tells what is meant. Any other text stays as it came.
 */
function meant(value: unknown, usual: unknown): unknown {
  if (value === null && Array.isArray(usual)) return []
  const isPlain = value !== undefined && typeof value !== 'object'
  if (!isPlain || typeof value === typeof usual) return value
  if (typeof usual === 'boolean') return !['', '0', 'false', 0].includes(value as string)
  if (typeof usual !== 'number' || value === '') return value
  const number = Number(value)
  return Number.isNaN(number) ? value : number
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
