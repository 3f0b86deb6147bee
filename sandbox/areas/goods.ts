/*
 * Serves the stock routes of a cafe: supplies, postings, displacements and write-offs, and the
 * journal that lists them. For a new document linesFrom reads the rows, with a reader that decides
 * on packaging and price, newDocument adds the common fields, and bookNew gives it an id and books
 * it. All fields are resolved before that last step, so a refused request books nothing. The
 * reading routes go the other way, from the stored documents through historyRow, itemsOf or
 * movementDetail to JSON.
 */
import type { Request, Response, Router } from 'express'
import { accountsOf } from '../accounts.ts'
import { listOf, rowOf, textOf } from '../forms.ts'
import {
  book,
  changeSupply,
  documentSum,
  goodsDocuments,
  lineSum,
  removeSupply,
  type GoodsDocument,
  type GoodsLine,
} from '../goods.ts'
import { fullName, personWith } from '../people.ts'
import {
  amountOf,
  caller,
  cafeOf,
  found,
  isSame,
  needs,
  readTime,
  refuse,
  timeText,
} from '../rules.ts'
import { db, nextId, now, type Id } from '../state.ts'
import { exact, goodsOf, stockFolders, stockLists, unitsOf } from '../stock.ts'
import { supplierName, suppliersOf } from '../suppliers.ts'
import { departmentsOf } from './floor/floor.ts'
import { stockPositions } from './floor/goods.ts'
import { boundsTest } from './statistics.ts'

/**
 * Only the entities of the requested cafe, so a supply can't be booked for one that belongs to
 * another cafe alone.
 */
const entitiesOf = (req: Request) => {
  const { legalEntityIds } = cafeOf(req)
  return db().legalEntities.filter(({ id }) => legalEntityIds.includes(id))
}

/** Removed departments too: what went through them keeps their name. */
const departmentName = (departmentId: Id | null) =>
  db().departments.find(({ id }) => id === departmentId)?.name ?? ''

/**
 * Searches removed suppliers too, so old documents keep the name. The empty text for none lets
 * historyRow fall back to the department that the goods left.
 */
const supplierOf = ({ cafeId, supplierId }: GoodsDocument) => {
  const supplier = suppliersOf(cafeId).find(({ id }) => id === supplierId)
  return supplier ? supplierName(supplier) : ''
}

function historyRow(document: GoodsDocument) {
  const { id, type, at, fromDepartmentId, toDepartmentId, legalEntityId, lines } = document
  // A document without an entity of its own belongs to the owners of its goods. Several lines of
  // one owner do no harm: the entities are filtered by this list, so each appears once.
  const owners = legalEntityId
    ? [legalEntityId]
    : lines.map(({ stockId }) => stockPositions().find((one) => one.id === stockId)?.legalEntityId)
  return {
    id,
    type,
    createdAt: timeText(at),
    from: supplierOf(document) || departmentName(fromDepartmentId),
    to: departmentName(toDepartmentId),
    sum: documentSum(document),
    userCompany: db()
      .legalEntities.filter((entity) => owners.includes(entity.id))
      .map(({ inn }) => inn),
    productionArea: [fromDepartmentId, toDepartmentId].filter(Boolean),
  }
}

function itemsOf({ cafeId, lines }: GoodsDocument) {
  const goods = new Map(stockPositions().map((one) => [one.id, one]))
  const unitNames = new Map(unitsOf(cafeId).map(({ id, unitName }) => [id, unitName]))
  return lines.map((line) => {
    const { stockId, amount, packaging, price } = line
    // A line whose position can't be found fails the whole answer, while a missing folder or unit
    // only leaves an empty name.
    const { name, unitId, stockFolderId } = found(goods.get(stockId))
    const folder = stockFolders().find(({ id }) => id === stockFolderId)
    return {
      stockId,
      stockName: name,
      stockGroupName: folder?.folderName ?? '',
      packaging,
      unitName: unitNames.get(unitId) ?? '',
      price,
      amount,
      sum: lineSum(line),
    }
  })
}

/**
 * Amounts are given in the unit of the goods: 3 packagings of 12 show as 36. The amount of the
 * document itself is its number of lines.
 */
function movementDetail(document: GoodsDocument) {
  return {
    createdAt: timeText(document.at),
    fio: fullName(personWith(document.userId)),
    fromDepartmentName: departmentName(document.fromDepartmentId),
    toDepartmentName: departmentName(document.toDepartmentId),
    amount: document.lines.length,
    comment: document.comment,
    items: itemsOf(document).map(({ stockName, amount, packaging, unitName }) => ({
      stockName,
      amount: exact(amount * packaging),
      unitName,
    })),
  }
}

const incomplete = 'Не все поля заполнены'

/** Each with an amount above 0; goods of the cafe, or removed ones that a supply names already. */
function linesFrom(
  req: Request,
  read: (row: Record<string, unknown>) => Omit<GoodsLine, 'stockId'>,
) {
  const cafeId = cafeOf(req).id
  const lines = listOf(req.body.data)
    .map(rowOf)
    .map((row) => {
      // The cafe is part of the search, so goods of another cafe count as not found.
      const position = stockPositions().find(
        (one) => one.cafeId === cafeId && isSame(one.id, row.stockId),
      )
      return { stockId: found(position, 'Позиция не найдена').id, ...read(row) }
    })
  // every is true for an empty list, which is why the length is tested as well. One incomplete
  // line refuses them all.
  const isComplete = lines.every(({ amount, packaging }) => amount > 0 && packaging > 0)
  return lines.length && isComplete ? lines : refuse(422, incomplete)
}

/**
 * linesFrom tests only the amount and the packaging for being above 0; a price of 0 isn't refused
 * there.
 */
const bought = (row: Record<string, unknown>) => ({
  amount: amountOf(row.amount, incomplete),
  packaging: amountOf(row.packaging, incomplete),
  price: amountOf(row.price, incomplete),
})

/** Surplus without a packaging was counted in its own unit. */
const counted = (row: Record<string, unknown>) => ({
  ...bought(row),
  packaging: amountOf(row.packaging) || 1,
})

/** Goods that are there already cost what they cost. */
const fromStock = (row: Record<string, unknown>) => ({
  amount: amountOf(row.amount, incomplete),
  packaging: 1,
  price: stockPositions().find(({ id }) => isSame(id, row.stockId))?.costPrice ?? 0,
})

/**
 * Returns the id as the department has it, not as the request wrote it, because later comparisons
 * of ids are strict.
 */
function departmentIn(req: Request, id: unknown): Id {
  return found(
    departmentsOf(cafeOf(req).id).find((one) => isSame(one.id, id)),
    'Отдел не найден',
  ).id
}

/** 0 stands for a supply that no account pays. */
function accountIn(req: Request, id: unknown): Id | null {
  // A missing or empty id counts as 0 too; any other must name an account of this cafe.
  if (!Number(id)) return null
  return found(
    accountsOf(cafeOf(req).id).find((one) => isSame(one.id, id)),
    'Счёт не найден',
  ).id
}

/**
 * The fields in own come last and replace the defaults. The id 0 only holds the place until
 * bookNew gives a real one.
 */
function newDocument(req: Request, res: Response, own: Partial<GoodsDocument>): GoodsDocument {
  return {
    id: 0,
    cafeId: cafeOf(req).id,
    type: 'supply',
    at: now(),
    userId: caller(res).id,
    fromDepartmentId: null,
    toDepartmentId: null,
    supplierId: null,
    legalEntityId: null,
    accountId: null,
    comment: textOf(req.body.comment),
    lines: [],
    ...own,
  }
}

function bookNew(document: GoodsDocument): void {
  // The documents of the demonstration come first: they have fixed ids.
  goodsDocuments()
  book({ ...document, id: nextId('goodsDocuments') })
}

/** What the department holds of each position that the document names, and how much it asks for. */
function shortages(req: Request, departmentId: Id) {
  // Summed by position, since a document may name the same goods twice: lines of 6 and 6.5 ask for
  // 12.5. A department without an entry holds 0, and asking for exactly what is there is no
  // shortage.
  const asked = new Map<Id, number>()
  for (const { stockId, amount } of linesFrom(req, fromStock)) {
    asked.set(stockId, exact((asked.get(stockId) ?? 0) + amount))
  }
  return goodsOf(cafeOf(req).id)
    .filter(({ id }) => asked.has(id))
    .map(({ id, name, remains }) => ({
      stockId: id,
      stockName: name,
      stockAmount: remains.find((one) => one.departmentId === departmentId)?.amount ?? 0,
      requestAmount: asked.get(id)!,
    }))
    .filter(({ stockAmount, requestAmount }) => requestAmount > stockAmount)
}

/** Documents that move goods, and the journal of them all. */
export function goods(api: Router): void {
  const path = '/cafe/:cafeId/stock'
  const mayBuy = needs('receipt_of_goods_update')

  const documentOf = (req: Request, id: unknown, ...types: GoodsDocument['type'][]) =>
    found(
      goodsDocuments().find(
        (one) => one.cafeId === cafeOf(req).id && types.includes(one.type) && isSame(one.id, id),
      ),
      'Документ не найден',
    )

  api.get(`${path}/receipt`, needs('receipt_of_goods'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const { stockFolder, stockPosition, budget } = stockLists(cafeId)
    res.json({
      stockFolder,
      stockPosition,
      budget,
      balance: accountsOf(cafeId).map(({ id, accountName, legalEntityId }) => ({
        id,
        accountName,
        legalEntityId,
        whereMoney: accountName,
      })),
      getSuppliers: suppliersOf(cafeId)
        .filter(({ isRemoved }) => !isRemoved)
        .map((supplier) => ({ id: supplier.id, name_alias: supplierName(supplier) })),
      stockOperation: [
        { id: 1, name: 'Перемещение' },
        { id: 4, name: 'Оприходование' },
      ],
      productionArea: departmentsOf(cafeId).map(({ id, name }) => ({ id, name })),
      legalEntity: entitiesOf(req).map(({ id, name, inn }) => ({ id, name, inn })),
    })
  })

  api.post(`${path}/receipt`, needs('receipt_of_goods'), (req, res) => {
    const { id: cafeId } = cafeOf(req)
    const isWithin = boundsTest(req.body.dateFrom, req.body.dateTo)
    // The newest come first; of two documents with the same time, the one with the higher id does.
    const history = goodsDocuments()
      .filter((one) => one.cafeId === cafeId && isWithin(one.at))
      .toSorted((a, b) => b.at - a.at || b.id - a.id)
    res.json({ history: history.map(historyRow) })
  })

  api.post(`${path}/supply/add`, mayBuy, (req, res) => {
    const { body } = req
    const at = readTime(body.receiptDate)
    // Displacements and postings are dated by their creation, whatever their forms say.
    if (isSame(body.stockOperationId, 1)) {
      const lines = linesFrom(req, bought)
      bookNew(newDocument(req, res, { type: 'moving', lines }))
      return res.json({})
    }
    // Removed suppliers are found here as well, although the lists for the form leave them out.
    const supplier = suppliersOf(cafeOf(req).id).find(({ id }) => isSame(id, body.suppliersId))
    const entity = entitiesOf(req).find(({ id }) => isSame(id, body.legalEntityId))
    bookNew(
      newDocument(req, res, {
        at,
        supplierId: found(supplier, 'Поставщик не найден').id,
        legalEntityId: found(entity, 'Юридическое лицо не найдено').id,
        toDepartmentId: departmentIn(req, body.departmentId),
        accountId: accountIn(req, body.balanceId),
        lines: linesFrom(req, bought),
      }),
    )
    res.json({})
  })

  api.post(`${path}/supply/update`, mayBuy, (req, res) => {
    // Only a supply can be changed here, and only its lines, payer and comment are passed on. The
    // lines are the complete new list, not an addition to the old one.
    changeSupply(documentOf(req, req.body.supplyId, 'supply'), {
      lines: linesFrom(req, bought),
      accountId: accountIn(req, req.body.balanceId),
      comment: textOf(req.body.comment),
    })
    res.json({})
  })

  // Both rights are needed: the second check runs only after the first has let the request
  // through.
  api.post(`${path}/supply/delete`, mayBuy, needs('receipt_of_goods_delete'), (req, res) => {
    removeSupply(documentOf(req, req.body.supplyId, 'supply'))
    res.json({})
  })

  api.get(`${path}/supply/detail/:id`, needs('receipt_of_goods'), (req, res) => {
    const supply = documentOf(req, req.params.id, 'supply')
    const { id, at, accountId, legalEntityId, toDepartmentId, comment, lines } = supply
    // An account of null goes out as 0, the same value that accountIn reads back as no payer.
    res.json({
      id,
      createdAt: timeText(at),
      suppliersName: supplierOf(supply),
      accountName: db().accounts.find((one) => one.id === accountId)?.accountName ?? '',
      fio: db().legalEntities.find((one) => one.id === legalEntityId)?.name ?? '',
      comment,
      amount: lines.length,
      sum: documentSum(supply),
      financeId: accountId ?? 0,
      departmentId: toDepartmentId,
      legalEntityId,
      items: itemsOf(supply),
    })
  })

  api.post(`${path}/posting/add`, mayBuy, (req, res) => {
    // A posting may do without a department: 0, an empty or a missing id becomes null, while any
    // other id must be found.
    const { departmentId } = req.body
    bookNew(
      newDocument(req, res, {
        type: 'posting',
        toDepartmentId: Number(departmentId) ? departmentIn(req, departmentId) : null,
        lines: linesFrom(req, counted),
      }),
    )
    res.json({})
  })

  const mayMove = needs('receipt_of_goods_movement', 'receipt_of_goods_update')
  api.post(`${path}/moving/add`, mayMove, (req, res) => {
    const fromDepartmentId = departmentIn(req, req.body.departmentFrom)
    const toDepartmentId = departmentIn(req, req.body.departmentTo)
    if (fromDepartmentId === toDepartmentId) refuse(422, 'Выберите два разных отдела')
    // Everything asked for must be there, or nothing moves. The refusal names only the first
    // position that falls short.
    const [short] = shortages(req, fromDepartmentId)
    if (short) refuse(422, `Недостаточный остаток: ${short.stockName}`)
    const lines = linesFrom(req, fromStock)
    bookNew(newDocument(req, res, { type: 'moving', fromDepartmentId, toDepartmentId, lines }))
    res.json({})
  })

  api.get(`${path}/moving/detail/:id`, needs('receipt_of_goods'), (req, res) => {
    // Postings share this view with displacements; without a department on one side, its name is
    // empty.
    res.json(movementDetail(documentOf(req, req.params.id, 'moving', 'posting')))
  })

  const mayWriteOff = needs('receipt_of_goods_writeoff')
  api.post(`${path}/writeoff/check`, mayWriteOff, (req, res) => {
    // Books nothing, so that the caller can confirm a shortage first. The route that adds the
    // write-off doesn't repeat the check, and the remains can fall below 0.
    const items = shortages(req, departmentIn(req, req.body.departmentFrom))
    res.json({ status: items.length ? 'not_enough' : 'ok', items })
  })

  api.post(`${path}/writeoff/add`, mayWriteOff, (req, res) => {
    const fromDepartmentId = departmentIn(req, req.body.departmentFrom)
    const lines = linesFrom(req, fromStock)
    // Unlike a displacement, a write-off takes its time from the request.
    const at = readTime(req.body.date)
    bookNew(newDocument(req, res, { type: 'write-off', at, fromDepartmentId, lines }))
    res.json({})
  })

  api.get(`${path}/writeoff/detail/:id`, needs('receipt_of_goods'), (req, res) => {
    res.json(movementDetail(documentOf(req, req.params.id, 'write-off')))
  })
}
