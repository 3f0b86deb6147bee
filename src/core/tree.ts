import { sameValue } from './values'

export interface TreeFolder {
  id: number
  parentId: number
}

/** Price list and stock share it. */
export const rootFolderId = 1

/**
 * The folders from below the root down to the given one. Each folder is visited once, so a cycle
 * in the data ends the walk.
 */
export function folderPath<F extends TreeFolder>(
  folders: readonly F[],
  folderId: number | string,
  rootId: number | string = rootFolderId,
): F[] {
  const byId = new Map(folders.map((folder) => [String(folder.id), folder]))
  const path: F[] = []
  const seen = new Set<F>()
  let folder = sameValue(folderId, rootId) ? undefined : byId.get(String(folderId))
  while (folder && !seen.has(folder)) {
    seen.add(folder)
    path.unshift(folder)
    folder = sameValue(folder.parentId, rootId) ? undefined : byId.get(String(folder.parentId))
  }
  return path
}

/** Where a folder lies, in words, from the top of the tree on. */
export function pathText<T extends TreeFolder & { name: string }>(
  root: string,
  folders: readonly T[],
  folderId: number,
): string {
  return [root, ...folderPath(folders, folderId).map(({ name }) => name)].join(' / ')
}

/** Ids of all folders, the root included, that hold one of the given places at any depth. */
export function foldersLeadingTo(
  folders: readonly TreeFolder[],
  places: readonly { parentId: number }[],
): Set<number> {
  const found = new Set<number>()
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  for (const place of places) {
    let id: number | undefined = place.parentId
    while (id !== undefined && !found.has(id)) {
      found.add(id)
      id = byId.get(id)?.parentId
    }
  }
  return found
}

/** Carries each place's sum up to every folder above it. */
export function sumByFolder<P extends { parentId: number }>(
  folders: readonly TreeFolder[],
  places: readonly P[],
  amountOf: (place: P) => number,
): Map<number, number> {
  const sums = new Map<number, number>()
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  for (const place of places) {
    const seen = new Set<number>()
    let id: number | undefined = place.parentId
    while (id !== undefined && !seen.has(id)) {
      seen.add(id)
      sums.set(id, (sums.get(id) ?? 0) + amountOf(place))
      id = byId.get(id)?.parentId
    }
  }
  return sums
}

/**
 * Lays at the top whatever no way leads to: its folder is missing, or lies in itself. Changes the
 * records, which have just been built; `place` names the top in a record's own words.
 */
export function layWithinReach<Folder extends TreeFolder, Position extends TreeFolder>(
  folders: readonly Folder[],
  positions: readonly Position[],
  place: (record: Folder | Position) => unknown,
): void {
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  const toTop = (record: Folder | Position) => {
    record.parentId = rootFolderId
    place(record)
  }
  /** Folders that lead to the top. */
  const reached = new Set<Folder>()
  for (const start of folders) {
    const way = new Set<Folder>()
    let folder = start
    while (!reached.has(folder)) {
      reached.add(folder)
      way.add(folder)
      if (folder.parentId === rootFolderId) break
      const parent = byId.get(folder.parentId)
      if (!parent || way.has(parent)) toTop(folder)
      else folder = parent
    }
  }
  for (const position of positions) {
    if (position.parentId !== rootFolderId && !byId.has(position.parentId)) toTop(position)
  }
}
