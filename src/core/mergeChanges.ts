import { sameValue } from './values'

/** A field that a form and somebody else have changed to different values. */
export interface Clash {
  mine: unknown
  theirs: unknown
}

/**
 * A record as others have left it meanwhile, with what a form has changed since it was loaded laid
 * over it: field by field, in lists entry by entry. Sent whole, the form's copy would undo a price
 * or a right that somebody else has set. Where both have changed the same, the form's value stands
 * in the result, and `clashes` tells of it.
 */
export function mergeChanges<T>(loaded: T, edited: T, fresh: T, clashes: Clash[] = []): T {
  if (isEqual(loaded, edited)) return fresh
  if (Array.isArray(loaded) && Array.isArray(edited) && Array.isArray(fresh)) {
    return mergeLists(loaded, edited, fresh, clashes) as T
  }
  if (!isRecord(loaded) || !isRecord(edited) || !isRecord(fresh)) {
    const isClash =
      !isEqual(trimmed(loaded), trimmed(fresh)) && !isEqual(trimmed(edited), trimmed(fresh))
    if (isClash) clashes.push({ mine: edited, theirs: fresh })
    return edited
  }
  const result: Record<string, unknown> = { ...fresh }
  for (const key of new Set([...Object.keys(loaded), ...Object.keys(edited)])) {
    result[key] = mergeChanges(loaded[key], edited[key], fresh[key], clashes)
  }
  return result as T
}

/** Entries keep the form's order; what others have added stands behind them. */
function mergeLists(
  loaded: unknown[],
  edited: unknown[],
  fresh: unknown[],
  clashes: Clash[],
): unknown[] {
  const find = (list: unknown[], entry: unknown) => list.find((one) => isSameEntry(one, entry))
  const met = new Set<unknown>()
  /** An id that the form has chosen is that of another record, and stays. */
  const isChosen = (entry: unknown) => isRecord(entry) && entry.id && !find(loaded, entry)
  /** Some servers write a list anew with each save, and give all its rows new ids. */
  const isWrittenAnew = !loaded.some((entry) => find(fresh, entry)) && !edited.some(isChosen)
  /** An entry may be stored under an id that the form has never heard of. */
  const storedAs = (entry: unknown) =>
    isRecord(entry) && (isWrittenAnew || !entry.id)
      ? fresh.find((one) => !met.has(one) && !find(loaded, one) && holds(one, entry, true))
      : undefined
  /** What others have changed there has half of its content left, and its place if none came or went. */
  function changedTo(before: unknown) {
    // Without an id a row is known by what it is about.
    if (!isWrittenAnew || !isRecord(before) || !before.id) return undefined
    const former = loaded.filter((entry) => !fresh.some((one) => holds(one, entry, true)))
    const present = fresh.filter((one) => !loaded.some((entry) => holds(one, entry, true)))
    const nearest = [present[former.indexOf(before)], ...present]
    return nearest.find((one) => !met.has(one) && hasHalfOf(one, before))
  }

  const kept = edited.flatMap((entry) => {
    const before = find(loaded, entry)
    const now = find(fresh, entry)
    const stored = now ?? storedAs(before) ?? storedAs(entry) ?? changedTo(before)
    met.add(stored)
    if (before === undefined) return [now === undefined ? (stored ?? entry) : entry]
    if (stored !== undefined) return [mergeChanges(before, entry, stored, clashes)]
    // Removed by somebody else: it stays gone unless the form has changed it.
    return isEqual(before, entry) ? [] : [entry]
  })
  // What the form has removed may be stored under an id, too, and is no addition of others.
  for (const entry of loaded) if (!find(edited, entry)) met.add(storedAs(entry))
  const added = fresh.filter((entry) => !met.has(entry) && !find(loaded, entry))
  return [...kept, ...added]
}

/** With less in common it is a new row: its unit or position may be the same. */
function hasHalfOf(one: unknown, row: Record<string, unknown>): boolean {
  const content = Object.entries(row).filter(
    ([key, value]) => !isNothing(value) && value !== true && !isIdentity(key, value, true),
  )
  const lost = content.filter(
    ([key, value]) => !isRecord(one) || !(Array.isArray(value) || holds(one[key], value)),
  )
  return lost.length * 2 <= content.length
}

function isSameEntry(a: unknown, b: unknown): boolean {
  if (!isRecord(a) || !isRecord(b)) return isEqual(a, b)
  // New entries have no id yet, but an identity of the client's own.
  if (a.id || b.id) return sameValue(a.id, b.id)
  return a._id !== undefined && a._id === b._id
}

/** What shows its content in no members is compared as a whole. */
const opaque = [Array, Blob, FormData, Date]

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) !== null
    ? !opaque.some((kind) => value instanceof kind)
    : false
}

export function isEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((entry, index) => isEqual(entry, b[index]))
  }
  if (!isRecord(a) || !isRecord(b)) return false
  const keys = Object.keys(a)
  return keys.length === Object.keys(b).length && keys.every((key) => isEqual(a[key], b[key]))
}

/** A new record has no id yet, and identities of the client's own mean nothing to the server. */
const isIdentity = (key: string, value: unknown, isAnew: boolean) =>
  key === '_id' || key === 'uid' || (key === 'id' && (isAnew || !value))

/**
 * Whether a record of the server's holds all that was sent, as far as it shows it: figures may come
 * back as text, texts trimmed, and nothing as an empty value of another kind. What was written anew has
 * other ids.
 */
export function holds(stored: unknown, sent: unknown, isAnew = false): boolean {
  if (Array.isArray(sent)) {
    // Nothing stands for an empty list, too.
    const list = stored ?? []
    if (!Array.isArray(list) || list.length !== sent.length) return false
    return sent.every((entry) => list.some((one) => holds(one, entry, isAnew)))
  }
  if (isRecord(sent)) {
    const members = Object.entries(sent).filter(([key, value]) => !isIdentity(key, value, isAnew))
    const shown = isRecord(stored) ? members.filter(([key]) => key in stored) : []
    if (!isRecord(stored) || !shown.length) return !Object.keys(sent).length
    return shown.every(([key, value]) => holds(stored[key], value, isAnew))
  }
  // Neither a file nor what wasn't sent can be compared.
  if (sent === undefined || sent instanceof Blob) return true
  if (isNothing(sent) || isNothing(stored)) return isNothing(sent) && isNothing(stored)
  return textOf(stored) === textOf(sent) || Number(stored) === Number(sent)
}

/**
 * Whether the server holds what a form has sent without an answer. A picture can't be compared with
 * the address that it gets there, but the address has changed then.
 */
export function hasArrived<T>(loaded: T, sent: T, fresh: T): boolean {
  return holds(fresh, mergeChanges(loaded, sent, fresh)) && hasNewPictures(loaded, sent, fresh)
}

function hasNewPictures(loaded: unknown, sent: unknown, fresh: unknown): boolean {
  if (sent instanceof Blob) return !isEqual(loaded, fresh)
  if (!isRecord(sent) || !isRecord(loaded) || !isRecord(fresh)) return true
  return Object.keys(sent).every((key) => hasNewPictures(loaded[key], sent[key], fresh[key]))
}

/** Servers cut off blanks at a text's ends. */
const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : value)
const textOf = (value: unknown) => String(value).trim()
const isNothing = (value: unknown) => !value || Number(value) === 0
