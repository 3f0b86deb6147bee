import type { CheckNode } from '@/core/checkTree'

export interface PriceListAnswer {
  menuFolder?: { id: number; parentFolderId?: number; folderName: string }[]
  menuPosition?: { id: number; parentFolderId?: number; positionName: string }[]
}

export interface MenuNode extends CheckNode {
  id: number
}

/** A price list as one tree, folders first. */
export function menuNodes({ menuFolder = [], menuPosition = [] }: PriceListAnswer): MenuNode[] {
  return [
    ...menuFolder.map(({ id, parentFolderId, folderName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: folderName,
      isFolder: true,
    })),
    ...menuPosition.map(({ id, parentFolderId, positionName }) => ({
      id,
      parentId: parentFolderId || 1,
      name: positionName,
      isFolder: false,
    })),
  ]
}
