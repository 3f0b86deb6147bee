import { isSum, mostMoney } from '@/core/format/money'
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

/** The taxes that a receipt names. */
export interface Taxes {
  taxRateId: number
  taxFormId: number
}

/** Who sells what is new, and with which taxes, unless its folder says so. */
export interface Seller extends Partial<Taxes> {
  legalEntityId: number | ''
}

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

/**
 * The taxes of a legal entity: its owner knows them; for everybody else the folders of the same
 * entity tell.
 */
export function taxesOf(
  legalEntityId: number | '',
  entities: readonly (Taxes & { id: number | null })[],
  folders: readonly MenuFolder[],
): Taxes | undefined {
  const source =
    entities.find(({ id }) => sameValue(id, legalEntityId)) ??
    folders.find((one) => sameValue(one.legalEntityId, legalEntityId) && one.taxRateId > 0)
  return source && { taxRateId: source.taxRateId, taxFormId: source.taxFormId }
}

/** What a new record takes over from the folder it is made in. */
function inherited(folder: MenuFolder | undefined, seller: Seller) {
  if (!folder) return seller
  const { departmentId, taxFormId, taxRateId, canChangeQuantity, legalEntityId } = folder
  return { departmentId, taxFormId, taxRateId, canChangeQuantity, legalEntityId }
}

const folderWith = (folders: readonly MenuFolder[], id: number) =>
  folders.find((folder) => sameValue(folder.id, id))

export function newFolderIn(
  folders: readonly MenuFolder[],
  parentFolderId: number,
  seller: Seller,
): MenuFolder {
  const parent = folderWith(folders, parentFolderId)
  const visibleInClientApp = parent?.visibleInClientApp
  return makeMenuFolder({ ...inherited(parent, seller), visibleInClientApp, parentFolderId })
}

export function newPositionIn(
  folders: readonly MenuFolder[],
  parentFolderId: number,
  seller: Seller,
): MenuPosition {
  return makeMenuPosition({
    ...inherited(folderWith(folders, parentFolderId), seller),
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

/** The parts of a position, as the tabs of its card show them. */
export type PositionPart = 'main' | 'price' | 'terms' | 'stock'

const isSound: Record<PositionPart, (position: MenuPosition) => boolean> = {
  // Positions stand in folders only.
  main: ({ positionName, parentFolderId }) => isName(positionName) && parentFolderId > rootFolderId,
  price: ({ priceTypeId, price, stopCheck, priceTimeRange }) =>
    priceTypeId === PriceType.fixed
      ? isSum(price)
      : isSum(stopCheck) && canSellByTime(priceTimeRange),
  terms: ({ legalEntityId, durationBooking, durationAmount }) =>
    Boolean(legalEntityId) && (!durationBooking || isDuration(durationAmount)),
  stock: ({ stockWriteOff }) => stockWriteOff.every(isValidStockWriteOffLine),
}

/** None at all is left to the server. */
const isDuration = (amount: number | null) =>
  amount === null || (Number.isInteger(Number(amount)) && Number(amount) <= mostMoney)

/** Where something keeps a position from being saved. */
export const faultyParts = (position: MenuPosition): PositionPart[] =>
  (Object.keys(isSound) as PositionPart[]).filter((part) => !isSound[part](position))

export const canSavePosition = (position: MenuPosition) => !faultyParts(position).length

/** The time that is sold for nothing. */
export const freeSteps = ({ priceTimeRange }: MenuPosition) =>
  priceTimeRange.flatMap(({ priceTime }) => priceTime.filter(({ price }) => !price))
