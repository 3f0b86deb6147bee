import { folderPath, type TreeFolder } from '@/core/tree'

/** The names behind the ids, in their order; an unknown one is empty. */
export function namesOf(
  entries: readonly { id: number; name: string }[],
  ids: readonly (number | null)[],
): string {
  return ids.map((wanted) => entries.find(({ id }) => id === wanted)?.name ?? '').join(', ')
}

/** Where a folder lies, from the top of the tree on. */
export function pathText<T extends TreeFolder & { name: string }>(
  root: string,
  folders: readonly T[],
  folderId: number,
): string {
  return [root, ...folderPath(folders, folderId).map(({ name }) => name)].join(' / ')
}
