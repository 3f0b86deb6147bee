import { sameValue } from './values'

/**
 * A record as others have left it meanwhile, with what a form has changed since it was loaded laid
 * over it: field by field, in lists entry by entry. Sent whole, the form's copy would undo a price
 * or a right that somebody else has set.
 */
export function mergeChanges<T>(loaded: T, edited: T, fresh: T): T {
  if (isEqual(loaded, edited)) return fresh
  if (Array.isArray(loaded) && Array.isArray(edited) && Array.isArray(fresh)) {
    return mergeLists(loaded, edited, fresh) as T
  }
  if (!isRecord(loaded) || !isRecord(edited) || !isRecord(fresh)) return edited
  const result: Record<string, unknown> = { ...fresh }
  for (const key of new Set([...Object.keys(loaded), ...Object.keys(edited)])) {
    result[key] = mergeChanges(loaded[key], edited[key], fresh[key])
  }
  return result as T
}

/** Entries keep the form's order; what others have added stands behind them. */
function mergeLists(loaded: unknown[], edited: unknown[], fresh: unknown[]): unknown[] {
  const find = (list: unknown[], entry: unknown) => list.find((one) => isSameEntry(one, entry))
  const kept = edited.flatMap((entry) => {
    const before = find(loaded, entry)
    if (before === undefined) return [entry]
    const now = find(fresh, entry)
    // Removed by somebody else: it stays gone unless the form has changed it.
    if (now === undefined) return isEqual(before, entry) ? [] : [entry]
    return [mergeChanges(before, entry, now)]
  })
  const added = fresh.filter((entry) => !find(loaded, entry) && !find(kept, entry))
  return [...kept, ...added]
}

function isSameEntry(a: unknown, b: unknown): boolean {
  if (!isRecord(a) || !isRecord(b)) return isEqual(a, b)
  // New entries have no id yet, but an identity of the client's own.
  if (a.id || b.id) return sameValue(a.id, b.id)
  return a._id !== undefined && a._id === b._id
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) !== null
    ? !Array.isArray(value) && !(value instanceof Blob)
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
