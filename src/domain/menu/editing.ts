import { rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import {
  isValidStockWriteOffLine,
  makeMenuFolder,
  makeMenuPosition,
  PriceType,
  type MenuFolder,
  type MenuPosition,
} from './priceList'
import { canSellByTime } from './timePrice'

/** A record in a form, with a picture that was chosen just now. */
export type MenuFolderDraft = MenuFolder & { newPhoto?: File }
export type MenuPositionDraft = MenuPosition & { newPhoto?: File }

interface LegalEntityEntry {
  legalEntityId: number
}

/** Who sells what lies at the top: what another cafe's entity sells couldn't be paid here. */
export function ownLegalEntity(
  entries: readonly LegalEntityEntry[],
  inCafe: readonly { id: number }[],
): number | '' {
  const own = entries.find((entry) => inCafe.some(({ id }) => sameValue(id, entry.legalEntityId)))
  return (own ?? entries[0])?.legalEntityId ?? ''
}

/** What a new record takes over from the folder it is made in. */
function inherited(folder: MenuFolder | undefined, legalEntityId: number | '') {
  if (!folder) return { legalEntityId }
  const { departmentId, taxFormId, taxRateId, canChangeQuantity } = folder
  return {
    departmentId,
    taxFormId,
    taxRateId,
    canChangeQuantity,
    legalEntityId: folder.legalEntityId,
  }
}

const folderWith = (folders: readonly MenuFolder[], id: number) =>
  folders.find((folder) => sameValue(folder.id, id))

export function newFolderIn(
  folders: readonly MenuFolder[],
  parentFolderId: number,
  legalEntityId: number | '',
): MenuFolder {
  const parent = folderWith(folders, parentFolderId)
  const visibleInClientApp = parent?.visibleInClientApp
  return makeMenuFolder({ ...inherited(parent, legalEntityId), visibleInClientApp, parentFolderId })
}

export function newPositionIn(
  folders: readonly MenuFolder[],
  parentFolderId: number,
  legalEntityId: number | '',
): MenuPosition {
  return makeMenuPosition({
    ...inherited(folderWith(folders, parentFolderId), legalEntityId),
    parentFolderId,
    priceTypeId: PriceType.fixed,
  })
}

const isName = (name: string) => name.trim() !== '' && name.length <= 255

export function canSaveFolder({ folderName, legalEntityId }: MenuFolder): boolean {
  return isName(folderName) && Boolean(legalEntityId)
}

/** Guests see folders as pictures. */
export const hasNeededPhoto = ({ visibleInClientApp, photo, newPhoto }: MenuFolderDraft) =>
  !visibleInClientApp || Boolean(photo || newPhoto)

/** Positions stand in folders only; what time costs and what is written off must be known. */
export function canSavePosition(position: MenuPosition): boolean {
  return (
    isName(position.positionName) &&
    Boolean(position.legalEntityId) &&
    position.parentFolderId > rootFolderId &&
    position.stockWriteOff.every(isValidStockWriteOffLine) &&
    (position.priceTypeId === PriceType.fixed || canSellByTime(position.priceTimeRange))
  )
}
