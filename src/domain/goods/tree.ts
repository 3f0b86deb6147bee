import { foldersLeadingTo, rootFolderId } from '@/core/tree'
import { beginsWithText, matchesText } from '@/core/values'
import type { StockFolder } from '@/domain/stock/records'
import type { SupplyPosition } from './records'

/** Whose goods a document offers; without a field all of them. */
export interface Offer {
  legalEntityId?: number
  departmentId?: number
}

export const isOffered = (line: SupplyPosition, { legalEntityId, departmentId }: Offer) =>
  (!legalEntityId || line.legalEntityId === legalEntityId) &&
  (!departmentId || line.departmentAmount.some((one) => one.departmentId === departmentId))

/** What the tree shows in a row. */
export interface GoodsRow {
  id: string
  level: number
  folder?: StockFolder
  line?: SupplyPosition
}

/** Folders that lead to offered lines, with those lines, each list under its folder's id. */
export interface GoodsTree {
  folders: Map<number, StockFolder[]>
  lines: Map<number, SupplyPosition[]>
}

export function goodsTree(
  folders: readonly StockFolder[],
  lines: readonly SupplyPosition[],
  offer: Offer,
): GoodsTree {
  const offered = lines.filter((line) => isOffered(line, offer))
  const leading = foldersLeadingTo(folders, offered)
  return {
    folders: byParent(folders.filter(({ id }) => leading.has(id))),
    lines: byParent(offered.filter(({ stockName }) => stockName)),
  }
}

function byParent<T extends { parentId: number }>(list: readonly T[]): Map<number, T[]> {
  const groups = new Map<number, T[]>()
  for (const one of list) {
    const group = groups.get(one.parentId)
    if (group) group.push(one)
    else groups.set(one.parentId, [one])
  }
  return groups
}

const isFound = ({ stockName, barcodeIds }: SupplyPosition, search: string) =>
  matchesText(stockName, search) || barcodeIds.some((value) => matchesText(value, search))

/** "лимон" means the lemons, whether or not the lemonade stands before them. */
const isNamed = ({ line }: GoodsRow, name: string) =>
  line?.stockName.trim().length === name.length && beginsWithText(line.stockName, name)

/** From top to bottom what is in sight; while a text is searched, the lines that hold it. */
export function visibleRows(
  tree: GoodsTree,
  isOpen: (folderId: number) => boolean,
  search: string,
): GoodsRow[] {
  const rows: GoodsRow[] = []
  const seen = new Set<number>()
  function add(parentId: number, level: number) {
    // A folder that lies in itself ends the walk.
    if (seen.has(parentId)) return
    seen.add(parentId)
    for (const folder of tree.folders.get(parentId) ?? []) {
      if (!search) rows.push({ id: `folder ${folder.id}`, level, folder })
      if (search || isOpen(folder.id)) add(folder.id, level + 1)
    }
    for (const line of tree.lines.get(parentId) ?? []) {
      if (search && !isFound(line, search)) continue
      rows.push({ id: line._id, level: search ? 0 : level, line })
    }
  }
  add(rootFolderId, 0)
  if (search) rows.sort((a, b) => Number(isNamed(b, search)) - Number(isNamed(a, search)))
  return rows
}
