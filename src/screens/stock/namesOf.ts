/** The names behind the ids, in their order; an unknown one is empty. */
export function namesOf(
  entries: readonly { id: number; name: string }[],
  ids: readonly (number | null)[],
): string {
  return ids.map((wanted) => entries.find(({ id }) => id === wanted)?.name ?? '').join(', ')
}
