/*
 * Registers the routes that read and edit a cafe's price list: its folders and the positions in
 * them. An edit finds its target through the cafe's own lists, turns the form into a checked set
 * of changes and only then writes them to the shared state, so a refused form leaves the stored
 * records as they were. Adding and updating answer with the whole list read afresh, while deleting
 * marks records as removed and answers with an empty object.
 */
import type { Request, Router } from 'express'
import { taxForms, taxRates } from '../data/lookups.ts'
import { pictureFrom } from '../files.ts'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { amountOf, cafeOf, found, isSame, isYes, needs, refuse } from '../rules.ts'
import { db, nextId, now, type Id, type MenuFolder, type MenuPosition } from '../state.ts'
import { newEntryId, stockLists } from '../stock.ts'
import { departmentsOf, floorOf, type Values } from './floor/floor.ts'
import { folderTest, menuFoldersOf, menuPositionsOf, priceList } from './floor/priceList.ts'

/**
 * The id that forms send as the parent of a top-level folder. It is taken as it is, without
 * folderOf, and a position may not lie directly in it.
 */
const root = 1

/**
 * Joins the two lists with the choices an edit form offers. Legal entities go by the owner of the
 * cafe, so cafes of one owner share them. The spreads come first: a key written out below them
 * would win over the same key in either list.
 */
function answer(cafeId: Id) {
  const owner = db().cafes.find(({ id }) => id === cafeId)?.ownerId
  return {
    ...priceList(cafeId),
    ...stockLists(cafeId),
    department: departmentsOf(cafeId).map(({ id, name }) => ({ id, name })),
    userCompany: db()
      .legalEntities.filter(({ ownerId }) => ownerId === owner)
      .map(({ id, name }) => ({ legalEntityId: id, name })),
    taxForm: taxForms,
    taxRate: taxRates,
  }
}

/**
 * Searches only what menuFoldersOf gives for this cafe, so the id of a folder elsewhere ends in
 * the same refusal as an unknown one.
 */
function folderOf(cafeId: Id, id: unknown): MenuFolder {
  return found(
    menuFoldersOf(cafeId).find((one) => isSame(one.id, id)),
    'Папка не найдена',
  )
}

function positionOf(cafeId: Id, id: unknown): MenuPosition {
  return found(
    menuPositionsOf(cafeId).find((one) => isSame(one.id, id)),
    'Позиции нет в прайсе',
  )
}

/** Forms write "null" where there is nothing. */
const numberOrNull = (value: unknown) =>
  ['', 'null'].includes(textOf(value)) ? null : amountOf(value, 'Неверное число')
/**
 * Blank and "null" count as 0 here, so a caller that writes `numberOf(x) || 1` gives its default
 * for an entered 0 as well as for nothing.
 */
const numberOf = (value: unknown) => numberOrNull(value) ?? 0

/**
 * This relies on refuse not returning: otherwise its result would be stored as the name.
 */
const nameIn = (value: unknown) => textOf(value) || refuse(422, 'Укажите название')
const sellerIn = (value: unknown) => numberOf(value) || refuse(422, 'Выберите юридическое лицо')

/**
 * Serves both adding and updating. `stored` comes only with an update, and brings in the check of
 * the move and the former photo.
 */
function folderChanges(cafeId: Id, form: Values, stored?: MenuFolder) {
  const parentFolderId = isSame(form.parentFolderId, root)
    ? root
    : folderOf(cafeId, form.parentFolderId).id
  // A folder that became its own parent would hang on no path to the root. A new folder has no id
  // yet that a parent could point to, so the check is for updates alone.
  if (stored && folderTest(cafeId, [stored.id])(parentFolderId)) {
    refuse(422, 'Папку нельзя переместить в неё саму')
  }
  // The former photo is handed to pictureFrom, or null when there is none. A folder stores '' for
  // a missing picture, where a position keeps null.
  return {
    parentFolderId,
    name: nameIn(form.folderName),
    values: {
      photo: pictureFrom(form.photo, textOf(stored?.values.photo) || null) ?? '',
      visibleInClientApp: isYes(form.visibleInClientApp),
      canChangeQuantity: isYes(form.canChangeQuantity),
      taxRateId: numberOf(form.taxRateId),
      taxFormId: numberOf(form.taxFormId),
      departmentId: idsOf(form.departmentId),
      legalEntityId: sellerIn(form.legalEntityId),
    },
  }
}

/** The lists in a position are written anew with each save, so their rows get new ids. */
function timeRangesFrom(list: unknown) {
  // Ranges nest two deep: each holds its own priceTime rows, and both levels get ids. The bounds
  // of a range stay text, while a blank number in a step becomes 0 and is not refused.
  return listOf(list)
    .map(rowOf)
    .map((range) => ({
      id: newEntryId('priceTimeRanges'),
      timeRangeStart: textOf(range.timeRangeStart),
      timeRangeEnd: textOf(range.timeRangeEnd),
      priceTime: listOf(range.priceTime)
        .map(rowOf)
        .map((step) => ({
          id: newEntryId('priceTimes'),
          timeStart: numberOf(step.timeStart),
          timeEnd: numberOf(step.timeEnd),
          price: numberOf(step.price),
          durationUnitId: numberOf(step.durationUnitId),
        })),
    }))
}

function positionChanges(cafeId: Id, form: Values, stored?: MenuPosition) {
  // Unlike a folder, a position has to lie in a folder below the root. This gives its own message
  // before folderOf looks the id up.
  if (isSame(form.parentFolderId, root)) refuse(422, 'Выберите папку')
  // Stored twice: as rows with ids in values.barcode and as plain strings in barcodes. Both are
  // made from this one array, so they agree.
  const barcode = listOf(form.barcode)
    .map(rowOf)
    .map((one) => ({
      id: newEntryId('barcodes'),
      barcodeTypeId: numberOf(one.barcodeTypeId),
      value: textOf(one.value),
    }))
  // A priceTypeId other than 2 becomes 1. A blank or 0 unitId becomes 1, and a blank or 0
  // amountInPercent becomes 100. durationAmount and durationUnitId go through numberOrNull
  // instead, so there an entered 0 stays apart from nothing.
  return {
    parentFolderId: folderOf(cafeId, form.parentFolderId).id,
    name: nameIn(form.positionName),
    priceTypeId: numberOf(form.priceTypeId) === 2 ? (2 as const) : (1 as const),
    price: numberOf(form.price),
    legalEntityId: sellerIn(form.legalEntityId),
    taxFormId: numberOf(form.taxFormId),
    taxRateId: numberOf(form.taxRateId),
    unitId: numberOf(form.unitId) || 1,
    departmentIds: idsOf(form.departmentId),
    barcodes: barcode.map(({ value }) => value),
    values: {
      description: textOf(form.description),
      photo: pictureFrom(form.photo, textOf(stored?.values.photo) || null),
      unitAmount: numberOf(form.unitAmount) || 1,
      canChangeQuantity: isYes(form.canChangeQuantity),
      amountInPercent: numberOf(form.amountInPercent) || 100,
      visibleInClientApp: isYes(form.visibleInClientApp),
      durationDefault: isYes(form.durationDefault),
      durationBooking: isYes(form.durationBooking),
      durationAmount: numberOrNull(form.durationAmount),
      durationUnitId: numberOrNull(form.durationUnitId),
      durationUnitTimeId: numberOf(form.durationUnitTimeId) || 1,
      priceTimeRange: timeRangesFrom(form.priceTimeRange),
      stopCheck: numberOf(form.stopCheck),
      barcode,
      stockWriteOff: listOf(form.stockWriteOff)
        .map(rowOf)
        .map((line) => ({
          stockId: numberOf(line.stockId),
          amount: numberOf(line.amount),
          departmentId: numberOrNull(line.departmentId),
        })),
    },
  }
}

/** What guests have on an open receipt, or have ordered with a booking, stays until they have got it. */
function notOrdered(cafeId: Id, positions: MenuPosition[]): void {
  const ids = new Set(positions.map(({ id }) => id))
  const sold = floorOf(cafeId).sales.find((sale) => ids.has(sale.menuId))
  if (sold) refuse(409, `Позиция «${sold.name}» есть в открытом чеке`)
  // A booking holds its positions while it has no receipt and ends later than now; one that ends
  // at this very moment no longer does.
  const booked = db().bookings.find(
    (one) =>
      !one.receiptId && one.endAt > now() && one.positions.some(({ menuId }) => ids.has(menuId)),
  )
  if (booked) refuse(409, `Это заказано с бронью: ${booked.name}`)
}

/** The price list of a cafe; the terminal sells from the same records. */
export function menu(api: Router): void {
  const path = '/cafe/:cafeId/price'
  const mayEdit = needs('menu_update')
  // Has to be called after the change is made, since it reads the list at that moment. The list
  // sits under menuData here, while the GET route sends the same object bare.
  const written = (req: Request) => ({ menuData: answer(cafeOf(req).id) })

  api.get(path, needs('menu'), (req, res) => {
    res.json(answer(cafeOf(req).id))
  })

  api.post(`${path}/folder/add`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    // Built before nextId is called, so a refused form neither adds a folder nor uses up a folder
    // id.
    const changes = folderChanges(cafeId, req.body)
    db().menuFolders.push({ ...changes, id: nextId('menuFolders'), cafeId, isRemoved: false })
    res.json(written(req))
  })

  api.post(`${path}/folder/update`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    const folder = folderOf(cafeId, req.body.folderId)
    // `values` is replaced as a whole: a field missing from the form takes its blank value, not
    // the stored one. Only the stored photo is passed on to be considered.
    Object.assign(folder, folderChanges(cafeId, req.body, folder))
    res.json(written(req))
  })

  api.post(`${path}/folder/delete`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    const isInside = folderTest(cafeId, [folderOf(cafeId, req.body.id).id])
    const positions = menuPositionsOf(cafeId).filter((one) => isInside(one.parentFolderId))
    // Asked about all the positions inside before the first record is marked, so a single ordered
    // one keeps the whole folder.
    notOrdered(cafeId, positions)
    const folders = menuFoldersOf(cafeId).filter((one) => isInside(one.id))
    // The records stay in the state under their ids, which sales and bookings refer to by menuId.
    for (const one of [...folders, ...positions]) one.isRemoved = true
    res.json({})
  })

  api.post(`${path}/position/add`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    const changes = positionChanges(cafeId, req.body)
    db().menuPositions.push({ ...changes, id: nextId('menuPositions'), cafeId, isRemoved: false })
    res.json(written(req))
  })

  api.post(`${path}/position/update`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    const position = positionOf(cafeId, req.body.id)
    // The changes hold no id, cafeId or isRemoved, so these outlive the assignment.
    Object.assign(position, positionChanges(cafeId, req.body, position))
    res.json(written(req))
  })

  api.post(`${path}/position/delete`, mayEdit, (req, res) => {
    const cafeId = cafeOf(req).id
    const position = positionOf(cafeId, req.body.id)
    notOrdered(cafeId, [position])
    position.isRemoved = true
    res.json({})
  })
}
