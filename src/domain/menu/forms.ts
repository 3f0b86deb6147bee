import { formData } from '@/core/http/formData'
import type { MenuFolderDraft, MenuPositionDraft } from './editing'
import { PriceType } from './priceList'

/** An entry that was added to a list and left without a choice isn't sent. */
const chosen = (ids: readonly number[]) => ids.filter(Boolean)

/** What the server holds once a record is saved. */
export const folderAsStored = (folder: MenuFolderDraft): MenuFolderDraft => ({
  ...folder,
  departmentId: chosen(folder.departmentId),
})

export const positionAsStored = (position: MenuPositionDraft): MenuPositionDraft => ({
  ...position,
  // The form keeps the typed price for when the fixed type is chosen again.
  price: position.priceTypeId === PriceType.dynamic ? 0 : position.price,
  departmentId: chosen(position.departmentId),
})

/** What is sent of a folder, in the order in which the server reads it. */
export function sentFolder(draft: MenuFolderDraft) {
  const folder = folderAsStored(draft)
  return {
    validationSchema: 'null',
    _id: folder._id,
    _isExpanded: folder._isExpanded,
    id: folder.id,
    parentFolderId: folder.parentFolderId,
    folderName: folder.folderName,
    photo: folder.newPhoto ?? folder.photo,
    visibleInClientApp: folder.visibleInClientApp,
    canChangeQuantity: folder.canChangeQuantity,
    taxRateId: folder.taxRateId,
    taxFormId: folder.taxFormId,
    departmentId: folder.departmentId,
    legalEntityId: folder.legalEntityId,
    ...(folder.id && { folderId: folder.id }),
  }
}

export const folderForm = (folder: MenuFolderDraft) => formData(sentFolder(folder))

/** What is sent of a position, in the order in which the server reads it. */
export function sentPosition(draft: MenuPositionDraft) {
  const position = positionAsStored(draft)
  return {
    _id: position._id,
    id: position.id,
    parentFolderId: position.parentFolderId,
    positionName: position.positionName,
    amount: position.amount,
    price: position.price,
    costPrice: position.costPrice,
    priceTypeId: position.priceTypeId,
    unitId: position.unitId,
    unitAmount: position.unitAmount,
    stockWriteOff: position.stockWriteOff.map(({ stockId, amount, departmentId }) => ({
      stockId,
      amount,
      departmentId,
    })),
    canChangeQuantity: position.canChangeQuantity,
    amountInPercent: position.amountInPercent,
    description: position.description,
    visibleInClientApp: position.visibleInClientApp,
    visible: position.visible,
    durationDefault: position.durationDefault,
    durationBooking: position.durationBooking,
    durationUnitId: position.durationUnitId,
    durationUnitTimeId: position.durationUnitTimeId,
    priceTimeRange: position.priceTimeRange.map((range) => ({
      _id: range._id,
      id: range.id,
      timeRangeStart: range.timeRangeStart,
      timeRangeEnd: range.timeRangeEnd,
      priceTime: range.priceTime.map(({ id, timeStart, timeEnd, price, durationUnitId }) => ({
        id,
        timeStart,
        timeEnd,
        price,
        durationUnitId,
      })),
    })),
    durationAmount: position.durationAmount,
    photo: position.newPhoto ?? position.photo,
    taxRateId: position.taxRateId,
    taxFormId: position.taxFormId,
    legalEntityId: position.legalEntityId,
    departmentId: position.departmentId,
    barcode: position.barcode
      .filter(({ value }) => value.trim())
      .map(({ id, barcodeTypeId, value }) => ({ id, barcodeTypeId, value: value.trim() })),
    barcodeIds: position.barcodeIds.join(','),
    stopCheck: position.stopCheck,
    departmentAmount: JSON.stringify(position.departmentAmount),
  }
}

/** "null" stands for what was never set. */
export const positionForm = (position: MenuPositionDraft) =>
  formData(sentPosition(position), 'null')
