import { roundTo } from '@/core/format/money'
import { folderPath } from '@/core/tree'
import type { DaySales, SoldPosition } from './records'

/** A folder of the price list with what was sold from it and from all folders below. */
interface SoldFolderRow {
  /** The ids on the way to it: a folder's key begins with that of the folder above. */
  key: string
  name: string
  level: number
  sum: number
  isFolder: true
}

interface SoldPositionRow extends SoldPosition {
  key: string
  level: number
  isFolder: false
}

interface Branch extends SoldFolderRow {
  place: number
  branches: Map<number, Branch>
  positions: SoldPosition[]
}

const makeBranch = (key: string, name: string, place: number, level: number): Branch => ({
  key,
  name,
  place,
  level,
  sum: 0,
  isFolder: true,
  branches: new Map(),
  positions: [],
})

/** A position or folder whose folder above is missing stands at the top. */
function treeOf({ menuFolder, selling }: Pick<DaySales, 'menuFolder' | 'selling'>): Branch {
  const folders = menuFolder.map((folder, place) => ({
    ...folder,
    parentId: folder.parentFolderId,
    place,
  }))
  const root = makeBranch('', '', 0, -1)
  for (const position of selling.menu) {
    let branch = root
    for (const { id, folderName, place } of folderPath(folders, position.parentFolderId)) {
      const known = branch.branches.get(id)
      const below = known ?? makeBranch(`${branch.key}${id}/`, folderName, place, branch.level + 1)
      if (!known) branch.branches.set(id, below)
      below.sum = roundTo(below.sum + Number(position.sum))
      branch = below
    }
    branch.positions.push(position)
  }
  return root
}

/** The folders of what was sold, the open ones with their contents, then what lies in none. */
export function soldRows(
  day: Pick<DaySales, 'menuFolder' | 'selling'>,
  openKeys: readonly string[],
): (SoldFolderRow | SoldPositionRow)[] {
  const positionsIn = ({ key, level, positions }: Branch) =>
    positions.map((position, index): SoldPositionRow => ({
      ...position,
      key: `${key}${index}`,
      level: level + 1,
      isFolder: false,
    }))
  const foldersIn = ({ branches }: Branch): (SoldFolderRow | SoldPositionRow)[] =>
    [...branches.values()]
      .sort((a, b) => a.place - b.place)
      .flatMap((branch) => [
        branch,
        ...(openKeys.includes(branch.key) ? [...positionsIn(branch), ...foldersIn(branch)] : []),
      ])
  const root = treeOf(day)
  return [...foldersIn(root), ...positionsIn(root)]
}

/** Opens a folder, or closes it with all folders below. */
export const toggleFolder = (openKeys: readonly string[], key: string): string[] =>
  openKeys.includes(key) ? openKeys.filter((one) => !one.startsWith(key)) : [...openKeys, key]
