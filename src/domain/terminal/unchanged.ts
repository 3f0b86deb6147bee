/**
 * The fresh list, with the records that haven't changed taken from the former one: what shows
 * them isn't drawn again.
 */
export function keepUnchanged<T extends { id: unknown }>(
  former: readonly T[],
  fresh: readonly T[],
): T[] {
  const known = new Map(former.map((record) => [record.id, record]))
  return fresh.map((record) => {
    const before = known.get(record.id)
    return before && hasSameContent(before, record) ? before : record
  })
}

/** Compares plain data; identities that the device itself gives at every building don't count. */
export function hasSameContent(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const fields = Object.keys(one)
  return (
    fields.length === Object.keys(other).length &&
    fields.every(
      (field) =>
        field === '_id' ||
        field === 'uid' ||
        hasSameContent(one[field as keyof typeof one], other[field as keyof typeof other]),
    )
  )
}
