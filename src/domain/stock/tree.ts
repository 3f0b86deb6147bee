import { foldersLeadingTo } from '@/core/tree'
import type { StockFolder, StockPosition } from './records'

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
