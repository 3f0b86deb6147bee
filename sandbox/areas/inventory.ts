/*
 * Lets a cafe list its stock-takings, start one, save counts and finish it. Creating one draws up
 * lines for a department and chosen folders, updating stores the counts, and a finish then carries
 * them into that department's stock. An inventory runs while its `endedAt` is null, and both
 * starting and finishing need a cafe without an open shift. The handlers change shared state in
 * place, so they do their checks before the first write. The list and the create route shape their
 * records for the client in the same way.
 */
import type { Router } from 'express'
import { idsOf, listOf, rowOf, textOf } from '../forms.ts'
import { booksOf, inventories, linesFor, type Inventory } from '../inventories.ts'
import { fullName } from '../people.ts'
import {
  amountOf,
  caller,
  cafeOf,
  found,
  isSame,
  isYes,
  needs,
  refuse,
  timeText,
} from '../rules.ts'
import { db, habit, nextId, now, type Id } from '../state.ts'
import { stockFolders, stockLists, unitsOf } from '../stock.ts'
import { departmentsOf, isMissing } from './floor/floor.ts'
import { stockPositions } from './floor/goods.ts'

const isCafeOpen = (cafeId: Id) =>
  db().cafeShifts.some((shift) => shift.cafeId === cafeId && shift.endedAt === null)

function notWhileOpen(cafeId: Id): void {
  if (isCafeOpen(cafeId)) refuse(409, 'При открытом заведении нельзя проводить инвентаризацию')
}

/** "Бар / Чай и кофе" */
function pathOf(folderId: Id): string {
  // Climbs from the folder to the root and puts each name in front, so 'Чай и кофе' comes first
  // and 'Бар' is then set before it. The climb ends where no parent is found, and an unknown
  // folder gives an empty string.
  const names: string[] = []
  let folder = stockFolders().find(({ id }) => id === folderId)
  while (folder) {
    names.unshift(folder.folderName)
    const { stockFolderId } = folder
    folder = stockFolders().find(({ id }) => id === stockFolderId)
  }
  return names.join(' / ')
}

/** Another server tells what nobody has counted from what was counted as 0. */
const saysNull = () => habit('uncounted') === 'null'

const fioOf = (userId: Id | null) => fullName(db().people.find(({ id }) => id === userId))

function answer(inventory: Inventory) {
  const { id, cafeId, name, startedAt, startedBy, endedAt, endedBy, lines } = inventory
  // Goods and units are put into maps once, so that the lines below need no search of their own
  // through the lists.
  const goods = new Map(stockPositions().map((one) => [one.id, one]))
  const unitNames = new Map(unitsOf(cafeId).map((unit) => [unit.id, unit.unitName]))
  return {
    id,
    dateCreate: timeText(startedAt),
    dateStart: timeText(startedAt),
    dateEnd: timeText(endedAt),
    fioUserStart: fioOf(startedBy),
    fioUserEnd: fioOf(endedBy),
    invName: name,
    invStatus: endedAt === null ? 'В процессе' : 'Завершена',
    finish: endedAt !== null,
    invDetail: lines
      .map((line) => {
        const position = found(goods.get(line.stockId))
        return {
          id: line.id,
          ...booksOf(inventory, line),
          // Nobody has counted it, or there was none: that is the same here.
          invAmount: line.counted ?? (saysNull() ? null : 0),
          name: position.name,
          path: pathOf(position.stockFolderId),
          unitName: unitNames.get(position.unitId) ?? '',
        }
      })
      .sort((a, b) => a.path.localeCompare(b.path, 'ru')),
  }
}

/** The books say from now on what was counted. */
function end(inventory: Inventory, userId: Id): void {
  // Expects the final counts to be on the lines already and must run once per inventory, which the
  // check of `endedAt` in the update route sees to.
  for (const line of inventory.lines) {
    // Has to happen before the shelf changes: the line keeps what the books held until now.
    // Napkins booked at 300 and counted as 0 still show 300 against 0 afterwards.
    line.booked = booksOf(inventory, line)
    const remains = stockPositions().find(({ id }) => id === line.stockId)?.remains
    const shelf = remains?.find((one) => one.departmentId === inventory.departmentId)
    // A count of 0 empties the shelf. Without a count the shelf is emptied too, unless the server
    // says null for uncounted goods; then it keeps its amount, such as 3400. Goods with no shelf
    // in this department get none here.
    if (shelf && (line.counted !== null || !saysNull())) shelf.amount = line.counted ?? 0
  }
  inventory.endedAt = now()
  inventory.endedBy = userId
}

/** Stock-taking: started for a department and folders, counted, and ended once. */
export function inventory(api: Router): void {
  const path = '/cafe/:cafeId/stock/inventory'

  api.get(path, needs('inventory'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const own = inventories().filter((one) => one.cafeId === cafeId)
    const { stockFolder, stockPosition } = stockLists(cafeId)
    // Latest start first, and for equal times the higher id first, so the order does not waver.
    res.json({
      inventory: own.toSorted((a, b) => b.startedAt - a.startedAt || b.id - a.id).map(answer),
      stockFolder,
      stockPosition,
      productionArea: db()
        .departments.filter((one) => one.cafeId === cafeId)
        .map(({ id, name, removedAt }) => ({ id, name, deletedAt: timeText(removedAt) })),
      statusCafe: isCafeOpen(cafeId) ? 'opened' : 'closed',
      statusInv: own.some(({ endedAt }) => endedAt === null) ? 'opened' : 'closed',
    })
  })

  api.post(`${path}/create`, needs('inventory_update'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    notWhileOpen(cafeId)
    const { id: departmentId } = found(
      departmentsOf(cafeId).find(({ id }) => isSame(id, req.body.departmentId)),
      'Отдел не найден',
    )
    const folderIds = idsOf(listOf(req.body.stockFolder).map((folder) => rowOf(folder).id))
    const all = inventories()
    const started: Inventory = {
      id: nextId('inventories'),
      cafeId,
      departmentId,
      name: textOf(req.body.invName) || refuse(422, 'Укажите название'),
      startedAt: now(),
      startedBy: caller(res).id,
      endedAt: null,
      endedBy: null,
      lines: linesFor(cafeId, departmentId, folderIds),
    }
    // Added only when the record is complete, so a refused department or name leaves no half-made
    // inventory in the list.
    all.push(started)
    res.json(answer(started))
  })

  api.post(`${path}/update`, needs('inventory_update'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const counted = found(
      inventories().find((one) => one.cafeId === cafeId && isSame(one.id, req.body.id)),
      'Инвентаризация не найдена',
    )
    if (counted.endedAt !== null) refuse(409, 'Инвентаризация уже завершена')
    // Counts may be saved while the cafe is open; just the finish needs it closed. Checked before
    // the counts are stored, so a refused finish keeps none of them.
    if (isYes(req.body.finish)) notWhileOpen(cafeId)
    // Reads all lines before changing one, so an unknown line or a bad amount refuses the whole
    // request. A missing amount becomes null and takes back an earlier count, while lines that
    // were not sent keep theirs.
    const amounts = listOf(req.body.invDetail)
      .map(rowOf)
      .map(({ id, invAmount }) => ({
        line: found(
          counted.lines.find((line) => isSame(line.id, id)),
          'Позиция не найдена',
        ),
        amount: isMissing(invAmount) ? null : amountOf(invAmount, 'Неверное количество'),
      }))
    for (const { line, amount } of amounts) line.counted = amount
    // Must follow the loop above, since ending books whatever `counted` holds by then.
    if (isYes(req.body.finish)) end(counted, caller(res).id)
    res.json({})
  })
}
