/** An entry of the folder trail. */
export interface BreadcrumbItemModel {
  id: number | string | null
  name: string
  disabled?: boolean
  /** Stands for the entries left out. */
  isDotted?: boolean
}

/** Head and tail of a long path, with a dotted entry between them. */
export function collapsePath(
  items: readonly BreadcrumbItemModel[],
  chunk: number,
  showOnlyLast: boolean,
): BreadcrumbItemModel[] {
  const excess = items.length - chunk
  if (excess <= 0) return [...items]
  const head = showOnlyLast ? [] : items.slice(0, chunk)
  return [
    ...head,
    { id: null, name: '...', isDotted: true },
    ...items.slice(-Math.min(excess, chunk)),
  ]
}
