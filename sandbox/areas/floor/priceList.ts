/*
 * Reads the price list of a cafe and writes its folders and positions out as records. A record is
 * layered: defaults first, then the loose stored `values`, then the fields the server keeps
 * itself, so the later layer wins. Stock and department lookups are prepared once and shared by
 * all positions written. The folder test and both writers also serve the loyalty programmes.
 */
import { units } from '../../data/lookups.ts'
import { isSame, refuse } from '../../rules.ts'
import { db, type Id, type MenuFolder, type MenuPosition } from '../../state.ts'
import { departmentsOf, type Values } from './floor.ts'
import { costOf, piecesLeft, stockLines, stockPositions } from './goods.ts'

export function menuFoldersOf(cafeId: Id): MenuFolder[] {
  return db().menuFolders.filter((one) => one.cafeId === cafeId && !one.isRemoved)
}

export function menuPositionsOf(cafeId: Id): MenuPosition[] {
  return db().menuPositions.filter((one) => one.cafeId === cafeId && !one.isRemoved)
}

/**
 * The id comes from a request, so it is compared loosely with isSame. A removed position or one of
 * another cafe is refused like an unknown one.
 */
export function positionOnSale(cafeId: Id, id: unknown): MenuPosition {
  return (
    db().menuPositions.find(
      (one) => one.cafeId === cafeId && !one.isRemoved && isSame(one.id, id),
    ) ?? refuse(422, 'Позиции нет в прайсе')
  )
}

/** Tells whether a folder is one of the named ones or lies below one of them. */
export function folderTest(cafeId: Id, folderIds: Id[]): (folderId: Id) => boolean {
  // Removed folders stay in the map, so the way up isn't cut where one lies in between.
  const parents = new Map(
    db()
      .menuFolders.filter((folder) => folder.cafeId === cafeId)
      .map((folder) => [folder.id, folder.parentFolderId]),
  )
  const named = new Set(folderIds)
  return (folderId) => {
    let id: Id | undefined = folderId
    // Climbs from parent to parent until it meets a named folder or runs out. With folder 2 named
    // and 7 inside 4 inside 2, the walk goes 7, 4, 2 and answers true. An id that isn't in the map
    // gives undefined, which ends the walk with false. It relies on folders never containing
    // themselves.
    while (id !== undefined && !named.has(id)) id = parents.get(id)
    return id !== undefined
  }
}

export function folderRecord(folder: MenuFolder): Values {
  // Stored values override the defaults above them, but can't replace the id, parent or name
  // below.
  return {
    photo: '',
    visibleInClientApp: true,
    canChangeQuantity: false,
    taxRateId: 0,
    taxFormId: 0,
    departmentId: [],
    legalEntityId: null,
    ...folder.values,
    id: folder.id,
    parentFolderId: folder.parentFolderId,
    folderName: folder.name,
  }
}

/** Writes price-list positions out whole; the remains are looked up once for all of them. */
export function positionWriter(cafeId: Id): (position: MenuPosition) => Values {
  const goods = new Map(stockPositions().map((one) => [one.id, one]))
  const unitNames = new Map(units.map((unit) => [unit.id, unit.unitName]))
  const departmentIds = departmentsOf(cafeId).map((department) => department.id)
  return (position) => {
    const lines = stockLines(position)
    // Remains are counted per department, and `amount` adds them up: 3 in one and 5 in another
    // give 8. A cafe without departments gets 0.
    const departmentAmount = piecesLeft(lines, departmentIds, goods)
    return {
      description: '',
      photo: '',
      unitAmount: 1,
      canChangeQuantity: false,
      amountInPercent: 100,
      visibleInClientApp: true,
      visible: true,
      durationDefault: false,
      durationBooking: false,
      durationAmount: null,
      durationUnitId: 1,
      durationUnitTimeId: 1,
      priceTimeRange: [],
      stopCheck: 0,
      barcode: [],
      ...position.values,
      id: position.id,
      parentFolderId: position.parentFolderId,
      positionName: position.name,
      priceTypeId: position.priceTypeId,
      price: position.price,
      costPrice: costOf(lines, goods),
      unitId: position.unitId,
      taxRateId: position.taxRateId,
      taxFormId: position.taxFormId,
      legalEntityId: position.legalEntityId,
      departmentId: position.departmentIds,
      amount: departmentAmount.reduce((sum, one) => sum + one.amount, 0),
      departmentAmount,
      stockWriteOff: lines.map((line) => {
        // A line whose stock item isn't found is still written, with an empty name and unit 1.
        const unitId = goods.get(line.stockId)?.unitId ?? 1
        const name = goods.get(line.stockId)?.name ?? ''
        return { ...line, name, unit: unitNames.get(unitId) ?? '', unitId }
      }),
    }
  }
}

/** The price list as the terminal and the loyalty screens read it. */
export function priceList(cafeId: Id) {
  // The writer is created before map starts, so one set of lookups serves the whole list.
  return {
    menuFolder: menuFoldersOf(cafeId).map(folderRecord),
    menuPosition: menuPositionsOf(cafeId).map(positionWriter(cafeId)),
  }
}
