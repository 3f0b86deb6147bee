import { roundTo } from '@/core/format/money'
import { sumByFolder, type TreeFolder } from '@/core/tree'
import type { ShiftSale, ShiftSaleList } from '@/domain/shifts/shiftSource'

/** A folder of the price list with what was sold in it and in all folders below. */
export interface FolderRow {
  key: string
  id: number
  menuGroupId: number
  priceName: string
  payedSum: number
  isFolder: true
}

export interface SaleRow extends ShiftSale {
  /** Folders and sales stand in one table and count their ids apart. */
  key: string
  isFolder?: false
}

export const treeOf = ({ priceFolder }: ShiftSaleList) =>
  priceFolder.map(({ id, menuGroupId, menuGroupName }) => ({
    id,
    parentId: menuGroupId,
    name: menuGroupName,
  }))

/** What was sold for the given legal entities, the largest sums first. */
export function saleRows(sales: readonly ShiftSale[], legalEntityIds: readonly number[]) {
  return sales
    .filter(({ legalEntityId }) => legalEntityIds.includes(legalEntityId))
    .map((sale): SaleRow => ({ ...sale, key: `sale ${sale.id}` }))
    .sort((a, b) => b.payedSum - a.payedSum)
}

export function folderRows(
  sales: readonly SaleRow[],
  folders: readonly (TreeFolder & { name: string })[],
): FolderRow[] {
  const places = sales.map(({ menuGroupId, payedSum }) => ({ parentId: menuGroupId, payedSum }))
  const sums = sumByFolder(folders, places, ({ payedSum }) => payedSum)
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  return [...sums].flatMap(([id, sum]) => {
    const folder = byId.get(id)
    if (!folder) return []
    return {
      key: `folder ${id}`,
      id,
      menuGroupId: folder.parentId,
      priceName: folder.name,
      payedSum: roundTo(sum),
      isFolder: true as const,
    }
  })
}
