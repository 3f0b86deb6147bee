import { foldersLeadingTo, rootFolderId, type TreeFolder } from '@/core/tree'
import type { StockFolder, StockPosition } from './records'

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

/** A folder with all that lie below it. */
export function branchOf(folders: readonly StockFolder[], folderId: number): Set<number> {
  const branch = new Set([folderId])
  for (let size = 0; size < branch.size;) {
    size = branch.size
    for (const one of folders) if (branch.has(one.stockFolderId)) branch.add(one.id)
  }
  return branch
}

/** The departments and legal entities whose goods are shown; undefined is all of them. */
export interface StockFilter {
  departments?: readonly number[]
  legalEntities?: readonly number[]
}

/**
 * The positions that pass, and the folders that pass themselves or lead to one of them: goods may
 * lie in another department's folder.
 */
export function passing(
  folders: readonly StockFolder[],
  positions: readonly StockPosition[],
  { departments, legalEntities }: StockFilter,
) {
  const isOwned = ({ legalEntityId }: StockFolder | StockPosition) =>
    !legalEntities || legalEntityId === null || legalEntities.includes(legalEntityId)
  const isHeld = (ids: readonly number[]) =>
    !departments || ids.some((id) => departments.includes(id))

  const passed = positions.filter(
    (position) =>
      position.stockName &&
      isHeld(position.departmentAmount.map(({ departmentId }) => departmentId)) &&
      isOwned(position),
  )
  const leading = foldersLeadingTo(folders, passed)
  return {
    positions: passed,
    folders: folders.filter(
      (folder) => leading.has(folder.id) || (isHeld(folder.productionArea) && isOwned(folder)),
    ),
  }
}
