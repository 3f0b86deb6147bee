/*
 * Serves the stock of a cafe: it reads the goods and changes folders, positions, unit names and
 * conversions. Each handler first resolves the cafe, then looks up and checks what the body names,
 * and only then changes the shared state, so a refusal leaves the goods as they were. Deleting
 * sets a flag on folders and positions and keeps the records. Amounts lie per department in a
 * position's remains, and a conversion moves them from one position to another.
 */
import type { Request, Router } from 'express'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { amountOf, cafeOf, found, isSame, needs, refuse, timeText } from '../rules.ts'
import { db, nextId, now, type Id } from '../state.ts'
import {
  bookGoods,
  conversions,
  exact,
  folderRecord,
  goodsOf,
  newEntryId,
  stockAnswer,
  stockFolders,
  stockFoldersOf,
  unitsOf,
  type Conversion,
  type StockBarcode,
  type StockFolder,
} from '../stock.ts'
import { departmentsOf } from './floor/floor.ts'
import { stockPositions, type StockPosition } from './floor/goods.ts'

const root = 1

function folderOf(cafeId: Id, id: unknown): StockFolder {
  return found(
    stockFoldersOf(cafeId).find((one) => isSame(one.id, id)),
    'Папка не найдена',
  )
}

function positionOf(cafeId: Id, id: unknown): StockPosition {
  return found(
    goodsOf(cafeId).find((one) => isSame(one.id, id)),
    'Позиция не найдена',
  )
}

/**
 * The root is accepted without a lookup. Any other parent must be found among the folders of this
 * cafe.
 */
function parentIn(cafeId: Id, id: unknown): Id {
  return isSame(id, root) ? root : folderOf(cafeId, id).id
}

/** The folder and all below it. */
function branchOf(cafeId: Id, id: Id): Set<Id> {
  const branch = new Set([id])
  const folders = stockFoldersOf(cafeId)
  // Passes repeat until one adds nothing, because a child may be listed before its parent. With 7
  // inside 3 and 3 inside 2, listed in that order, the branch of 2 gains 3 in the first pass and 7
  // in the second, and the third ends the loop. Even folders in a circle can't keep it running, as
  // a set takes each id once.
  for (let size = 0; size < branch.size;) {
    size = branch.size
    for (const one of folders) if (branch.has(one.stockFolderId)) branch.add(one.id)
  }
  return branch
}

function nameIn(text: unknown): string {
  return textOf(text) || refuse(422, 'Укажите название')
}

/**
 * Each barcode gets a new id, also on an update, and the id sent in the body is ignored.
 */
function barcodesFrom(list: unknown): StockBarcode[] {
  return listOf(list)
    .map(rowOf)
    .map((one) => ({
      id: newEntryId('stockBarcodes'),
      barcodeTypeId: Number(one.barcodeTypeId) || 0,
      value: textOf(one.value),
    }))
}

function folderChanges(cafeId: Id, body: Request['body']) {
  return {
    stockFolderId: parentIn(cafeId, body.parentFolderId),
    folderName: nameIn(body.folderName),
    budgetId: Number(body.budgetId) || 0,
    productionArea: idsOf(body.productionArea),
    legalEntityId: Number(body.legalEntityId) || null,
  }
}

/**
 * These fields are replaced as a whole, so an update has to send them all, not just the changed
 * ones. The unit, cost and remains are not among them and survive an update. The plain list of
 * barcodes is derived from the full records here to keep the two in step.
 */
function positionChanges(cafeId: Id, body: Request['body']) {
  const barcode = barcodesFrom(body.barcode)
  return {
    stockFolderId: parentIn(cafeId, body.parentFolderId),
    name: nameIn(body.positionName),
    legalEntityId: Number(body.legalEntityId),
    productionArea: idsOf(body.productionArea),
    barcode,
    barcodes: barcode.map(({ value }) => value),
  }
}

/** An entry of 0 shows the goods in each department that holds them. */
function openShelves(position: StockPosition): void {
  // This only adds: a department taken out of productionArea isn't removed from the remains here.
  for (const departmentId of position.productionArea ?? []) bookGoods(position, departmentId, 0)
}

function removePositions(positions: StockPosition[]): void {
  const gone = new Set(positions.map(({ id }) => id))
  for (const position of positions) position.isRemoved = true
  // Write-off lines that name the removed goods are dropped from the menu positions, so that no
  // dish goes on pointing at them.
  for (const { values } of db().menuPositions) {
    values.stockWriteOff = listOf(values.stockWriteOff).filter(
      (line) => !gone.has(Number(rowOf(line).stockId)),
    )
  }
}

/**
 * Takes an amount from one department if it holds enough, else from one after another; what is
 * missing then is owed where it began. Names that department.
 */
function takeAnywhere(position: StockPosition, amount: number): Id {
  const { remains, cafeId } = position
  // Goods without any shelf get an empty one in the cafe's first department, so that there is a
  // place to start. The list was read before this call, so bookGoods has to add to that same
  // array.
  if (!remains.length) bookGoods(position, found(departmentsOf(cafeId)[0]).id, 0)
  // With shelves of 5 and 8, an amount of 6 starts at the second and leaves it 2, with the first
  // untouched. An amount of 15 fits neither, so it starts at the first, empties both and leaves
  // that one at -2.
  const start =
    remains.find((one) => one.amount >= amount) ??
    remains.find((one) => one.amount > 0) ??
    remains[0]!
  let missing = amount
  // The start comes up again among the remains, which does no harm: by then either it is empty or
  // nothing is missing.
  for (const shelf of [start, ...remains]) {
    // A shelf already below zero counts as empty. Without the lower limit it would add its debt to
    // the missing amount.
    const taken = Math.min(Math.max(0, shelf.amount), missing)
    shelf.amount = exact(shelf.amount - taken)
    missing -= taken
  }
  start.amount = exact(start.amount - missing)
  return start.departmentId
}

function conversionRecord(cafeId: Id) {
  // Unit names are looked up once for the whole list and as they are now, while the names of the
  // goods come from the conversion itself. Renaming a unit thus changes old rows, and renaming
  // goods does not.
  const unitNames = new Map(unitsOf(cafeId).map(({ id, unitName }) => [id, unitName]))
  return ({ from, to, at }: Conversion) => ({
    fromStockId: from.stockId,
    fromName: from.name,
    fromAmount: from.amount,
    fromUnitId: from.unitId,
    fromUnitName: unitNames.get(from.unitId) ?? '',
    toStockId: to.stockId,
    toName: to.name,
    toAmount: to.amount,
    toUnitId: to.unitId,
    toUnitName: unitNames.get(to.unitId) ?? '',
    dateCreate: timeText(at),
  })
}

/** A cafe's goods: folders, positions with their remains, units, conversions. */
export function stock(api: Router): void {
  const path = '/cafe/:cafeId/stock'

  api.get(path, needs('stock'), (req, res) => {
    res.json(stockAnswer(cafeOf(req).id))
  })

  api.post(`${path}/position/add`, needs('stock_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    // The changes are spread first, so a wrong folder or a blank name is refused before the
    // position takes an id.
    const position: StockPosition = {
      ...positionChanges(cafeId, req.body),
      id: nextId('stockPositions'),
      cafeId,
      unitId: Number(req.body.unitId) || 1,
      costPrice: 0,
      remains: [],
      isRemoved: false,
    }
    // Needs productionArea to be set already, and must run before the answer is built for the new
    // shelves to show in it.
    openShelves(position)
    stockPositions().push(position)
    res.json({ stockData: stockAnswer(cafeId) })
  })

  api.post(`${path}/position/update`, needs('stock_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    const position = positionOf(cafeId, req.body.positionId)
    Object.assign(position, positionChanges(cafeId, req.body))
    openShelves(position)
    res.json({})
  })

  api.post(`${path}/position/delete`, needs('stock_update'), (req, res) => {
    removePositions([positionOf(cafeOf(req).id, req.body.id)])
    res.json({})
  })

  api.post(`${path}/folder/add`, needs('stock_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    const changes = folderChanges(cafeId, req.body)
    const folders = stockFolders()
    folders.push({ id: nextId('stockFolders'), cafeId, isRemoved: false, ...changes })
    res.json({ stockData: stockAnswer(cafeId) })
  })

  api.post(`${path}/folder/update`, needs('stock_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    const folder = folderOf(cafeId, req.body.folderId)
    const changes = folderChanges(cafeId, req.body)
    // The branch includes the folder itself, so both moving it into itself and moving it into a
    // folder below are refused. This has to come before the assignment, as a circle would cut the
    // branch off from the root.
    if (branchOf(cafeId, folder.id).has(changes.stockFolderId)) {
      refuse(422, 'Папку нельзя переместить в неё саму')
    }
    Object.assign(folder, changes)
    const { id: folderId, ...record } = folderRecord(folder)
    res.json({ updData: { folderId, ...record } })
  })

  api.post(`${path}/folder/delete`, needs('stock_update'), (req, res) => {
    const cafeId = cafeOf(req).id
    // The branch is worked out once, before any flag is set, and decides which positions and which
    // folders go.
    const branch = branchOf(cafeId, folderOf(cafeId, req.body.id).id)
    removePositions(goodsOf(cafeId).filter((one) => branch.has(one.stockFolderId)))
    for (const folder of stockFoldersOf(cafeId)) if (branch.has(folder.id)) folder.isRemoved = true
    res.json({})
  })

  api.post(`${path}/unit`, needs('stock_view'), (req, res) => {
    const cafeId = cafeOf(req).id
    const { id } = found(unitsOf(cafeId).find((one) => isSame(one.id, req.body.id)))
    const unitName = textOf(req.body.unitName) || refuse(422, 'Укажите обозначение')
    // Names are kept per cafe and unit, so a cafe that renames a unit leaves the others with
    // theirs. The table is created at the first rename.
    const names = (db().unitNames ??= {})
    names[cafeId] = { ...names[cafeId], [id]: unitName }
    res.json({})
  })

  api.get(`${path}/conversion`, needs('stock_view'), (req, res) => {
    const cafeId = cafeOf(req).id
    const own = conversions().filter((one) => one.cafeId === cafeId)
    // Conversions are stored oldest first. The mapped copy is reversed, not the stored list.
    res.json(own.map(conversionRecord(cafeId)).reverse())
  })

  api.post(`${path}/conversion`, needs('stock_view'), (req, res) => {
    const cafeId = cafeOf(req).id
    const [from, to] = [req.body.fromStockId, req.body.toStockId].map(
      (id) => goodsOf(cafeId).find((one) => isSame(one.id, id)) ?? refuse(422, 'Выберите позицию'),
    ) as [StockPosition, StockPosition]
    const [taken, made] = [amountOf(req.body.fromAmount), amountOf(req.body.toAmount)]
    if (from === to) refuse(422, 'Выберите две разные позиции')
    if (taken <= 0 || made <= 0) refuse(422, 'Укажите количество')
    // The argument is worked out first, so the goods are taken before the new ones are booked, and
    // those land in the department the taking began with.
    bookGoods(to, takeAnywhere(from, taken), made)
    // Goods that nobody has bought yet are worth what they were made of.
    to.costPrice ||= (from.costPrice * taken) / made
    // Copies the name, unit and amount, so the record stays as it was when the goods change later.
    const side = ({ id, name, unitId }: StockPosition, amount: number) => ({
      stockId: id,
      name,
      amount,
      unitId,
    })
    conversions().push({ cafeId, at: now(), from: side(from, taken), to: side(to, made) })
    res.json({})
  })
}
