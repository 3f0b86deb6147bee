/*
 * Picks the folders that lead to a department's goods and hands them on as nodes of a check tree.
 */
import type { CheckNode } from '@/core/checkTree'
import { foldersLeadingTo } from '@/core/tree'
import { sameValue } from '@/core/values'
import type { StockFolder, StockPosition } from '@/domain/stock/records'

/** The folders that hold goods of the department, themselves or further below. */
export function countableFolders(
  folders: readonly StockFolder[],
  positions: readonly StockPosition[],
  departmentId: number,
): CheckNode[] {
  const leading = foldersLeadingTo(
    folders,
    positions.filter(({ departmentAmount }) =>
      departmentAmount.some((one) => sameValue(one.departmentId, departmentId)),
    ),
  )
  // Filtering the given list keeps its order, and each folder's own `parentId` goes along for the
  // tree.
  return folders
    .filter(({ id }) => leading.has(id))
    .map(({ id, parentId, name }) => ({ id, parentId, name, isFolder: true }))
}
