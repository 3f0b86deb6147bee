import type { CheckNode } from '@/core/checkTree'

/** Folders and positions of the price list, as the answers of other areas bring them. */
export interface PriceListFolder {
  id: number
  parentFolderId?: number
  folderName: string
}
export interface PriceListPosition {
  id: number
  parentFolderId?: number
  positionName: string
}

export interface PriceListAnswer {
  menuFolder?: PriceListFolder[]
  menuPosition?: PriceListPosition[]
}

export interface MenuNode extends CheckNode {
  id: number
}

/** A price list as one tree, folders first. */
export function menuNodes({ menuFolder, menuPosition }: PriceListAnswer): MenuNode[] {
  return [
    ...(menuFolder ?? []).map(({ id, parentFolderId, folderName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: folderName,
      isFolder: true,
    })),
    ...(menuPosition ?? []).map(({ id, parentFolderId, positionName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: positionName,
      isFolder: false,
    })),
  ]
}
