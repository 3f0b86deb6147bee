import dayjs from 'dayjs'
import { money, sumOf } from '@/core/format/money'
import { round } from '@/core/format/numbers'
import { momentOf, serverDay } from '@/core/format/utc'
import { apiPath } from '@/core/http/apiPath'
import { http, unreported } from '@/core/http/http'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { holds } from '@/core/mergeChanges'
import { moveOnce } from '@/core/once'
import { namesMe } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { makeStockPosition } from '@/domain/stock/records'
import { documentKinds } from './messages'
import {
  lineBody,
  makeSupplyPosition,
  positionPrice,
  type GoodsLine,
  type JournalEntry,
  type MovementDetail,
  type PricedLine,
} from './records'
import { getList, getMovingDetail, getSupplyDetail, writeoffDetail } from './service'
import { useGoodsStore } from './store'

/**
 * A new document as it is entered. What the stock says of its goods is added on the way to the
 * server: the remains have changed once it is booked, and the document hasn't.
 */
export interface EnteredDocument<Line extends GoodsLine = GoodsLine> {
  _id: string
  comment: string
  lines: readonly Line[]
}

/** A supply, a displacement of its own kind or goods found beyond the books. */
interface PricedDocument extends EnteredDocument<PricedLine> {
  /** UTC. */
  date: string
  suppliersId: number
  legalEntityId: number
  departmentId: number
  /** The account that pays; 0 is none. */
  balanceId: number
}

export interface Displacement extends EnteredDocument {
  departmentFrom: number
  departmentTo: number
}

interface WriteOff extends EnteredDocument {
  /** UTC. */
  date: string
  departmentFrom: number
}

/** A row of the journal, found while this document was looked for. */
export type FoundEntry = JournalEntry & Pick<EnteredDocument, '_id'>

/**
 * Where a document may stand: the server dates it by its own time or by when it was made, which may
 * be long before somebody presses again.
 */
async function entriesAround(
  cafeId: number,
  { _id, date }: { _id: string; date?: string },
): Promise<FoundEntry[]> {
  const now = serverNow()
  const own = date ? momentOf(date) : now
  const from = dayjs.utc(Math.min(own, now)).subtract(31, 'day')
  const to = dayjs.utc(Math.max(own, now)).add(1, 'day')
  const entries = await getList(cafeId, from.format(serverDay), to.format(serverDay))
  return entries.map((entry) => ({ ...entry, _id }))
}

/**
 * Supplies and write-offs have a time of their own. Where the journal names another one, it may be
 * when this one was made, or another document: only the user knows.
 */
const isDated = ({ createdAt }: JournalEntry, date: string) =>
  momentOf(createdAt) === momentOf(date) || 'perhaps'

/** What is neither a supply nor a write-off has moved goods, however the server calls it. */
const isMovement = ({ type }: JournalEntry) => type !== 'supply' && type !== 'write-off'

const positionOf = (id: number) => useGoodsStore().stockPosition.find((one) => one.id === id)
const supplierName = (id: number) =>
  useGoodsStore().suppliers.find((one) => sameValue(one.id, id))?.name_alias
const departmentName = (id: number) =>
  useGoodsStore().departments.find((one) => sameValue(one.id, id))?.name

const called = (kind: keyof typeof documentKinds, ...names: (string | undefined)[]) =>
  [useMessages(documentKinds).t(kind), ...names].filter(Boolean).join(', ')

/** Whether goods were moved as wanted, by me. */
async function isLikeMoved(
  detail: Promise<MovementDetail>,
  lines: readonly (GoodsLine & Partial<PricedLine>)[],
  heading: Partial<MovementDetail>,
) {
  const moved = await detail
  const items = moved.items.map((item) => ({ ...item, amount: round(item.amount) }))
  const itemsBy = (isUnpacked: boolean) =>
    lines.map(({ stockId, amount, packaging }) => ({
      stockName: positionOf(stockId)?.stockName,
      amount: round((amount ?? 0) * ((isUnpacked && packaging) || 1)),
    }))
  // What came in packages may be told in pieces.
  const isLike = [true, false].some((isUnpacked) =>
    holds({ ...moved, items }, { ...heading, items: itemsBy(isUnpacked) }),
  )
  return isLike && namesMe(moved.fio)
}

/** Whether goods that have gone since may be booked, the server decides. */
const pricedBody = ({ stockId, ...entered }: PricedLine) => {
  const position = positionOf(stockId) ?? makeStockPosition({ id: stockId })
  return lineBody(makeSupplyPosition(position, { ...entered, checked: true }))
}

export const addSupply = moveOnce(
  'supply',
  (cafeId: number, { lines, ...supply }: PricedDocument) =>
    http.post(apiPath`/api/cafe/${cafeId}/stock/supply/add`, {
      id: 0,
      ...supply,
      receiptDate: supply.date,
      totalSum: 0,
      operation: 'supply',
      data: lines.map(pricedBody),
    }),
  {
    rows: entriesAround,
    isLike: async (row, cafeId, supply) => {
      if (row.type !== 'supply') return false
      const isLike = holds(await getSupplyDetail(cafeId, row.id), {
        suppliersName: supplierName(supply.suppliersId),
        legalEntityId: supply.legalEntityId,
        departmentId: supply.departmentId,
        financeId: supply.balanceId,
        comment: supply.comment,
        items: supply.lines,
      })
      return isLike && isDated(row, supply.date)
    },
    called: (_, { suppliersId, lines }) =>
      called('supply', supplierName(suppliersId), money(sumOf(lines, positionPrice))),
  },
)

/** 1 is a displacement, 4 a posting. */
const movementBody = (stockOperationId: 1 | 4, { lines, date, ...movement }: PricedDocument) => ({
  id: 0,
  amount: 0,
  stockOperationId,
  userCompanyId: 0,
  receiptDate: date,
  departmentFromId: 0,
  departmentToId: 0,
  totalSum: 0,
  operation: 'supply',
  status: '',
  data: lines.map(pricedBody),
  supplyDate: `${date.replace(' ', 'T')}.000Z`,
  ...movement,
})

/** A displacement as a document of its own kind: it names no departments. */
export const addDisplacement = moveOnce(
  'displacement',
  (cafeId: number, displacement: PricedDocument) =>
    http.post(apiPath`/api/cafe/${cafeId}/stock/supply/add`, movementBody(1, displacement)),
  {
    rows: entriesAround,
    isLike: async (row, cafeId, { comment, lines }) =>
      isMovement(row) && isLikeMoved(getMovingDetail(cafeId, row.id), lines, { comment }),
    called: (_, { lines }) => called('moving', money(sumOf(lines, positionPrice))),
  },
)

export const addPosting = moveOnce(
  'posting',
  (cafeId: number, posting: PricedDocument) =>
    http.post(apiPath`/api/cafe/${cafeId}/stock/posting/add`, movementBody(4, posting)),
  {
    rows: entriesAround,
    isLike: async (row, cafeId, { departmentId, comment, lines }) =>
      isMovement(row) &&
      isLikeMoved(getMovingDetail(cafeId, row.id), lines, {
        toDepartmentName: departmentName(departmentId),
        comment,
      }),
    called: (_, { departmentId }) => called('posting', departmentName(departmentId)),
  },
)

const goodsBody = (lines: readonly GoodsLine[]) =>
  lines.map(({ stockId, amount }) => ({ stockId, amount }))

/** Goods that one department hands to another; the server sets the time. */
export const moveGoods = moveOnce(
  'moving',
  (cafeId: number, { departmentFrom, departmentTo, comment, lines }: Displacement) =>
    http.post(apiPath`/api/cafe/${cafeId}/stock/moving/add`, {
      departmentFrom,
      departmentTo,
      data: goodsBody(lines),
      comment,
    }),
  {
    rows: entriesAround,
    isLike: async (row, cafeId, { departmentFrom, departmentTo, comment, lines }) =>
      isMovement(row) &&
      isLikeMoved(getMovingDetail(cafeId, row.id), lines, {
        fromDepartmentName: departmentName(departmentFrom),
        toDepartmentName: departmentName(departmentTo),
        comment,
      }),
    called: (_, { departmentFrom, departmentTo }) =>
      called('moving', `${departmentName(departmentFrom)} → ${departmentName(departmentTo)}`),
  },
)

/** What a department lacks for a write-off. */
export interface Shortage {
  stockId: number
  stockName: string
  stockAmount: number
  requestAmount: number
}

interface WriteOffCheck {
  /** "not_enough": the department lacks goods for the lines in `items`. */
  status: string
  items: Shortage[]
}

/**
 * Writes goods off, or resolves with what is short. The check belongs to the deed: once the goods
 * have gone, it would miss them a second time.
 */
export const writeOffGoods = moveOnce(
  'write-off',
  async (
    cafeId: number,
    { date, departmentFrom, comment, lines }: WriteOff,
    mayGoBelowZero: boolean,
  ): Promise<Shortage[]> => {
    const data = lines.map(({ stockId, amount }) => ({ stockId, amount: String(amount) }))
    const body = { id: 0, date, departmentFrom, data, comment }
    if (!mayGoBelowZero) {
      const path = apiPath`/api/cafe/${cafeId}/stock/writeoff/check`
      const { status, items } = await http.ask<WriteOffCheck>(path, body)
      if (status === 'not_enough') return items
    }
    await unreported(() => http.post(apiPath`/api/cafe/${cafeId}/stock/writeoff/add`, body))
    return []
  },
  {
    rows: entriesAround,
    isLike: async (row, cafeId, { date, departmentFrom, comment, lines }) => {
      if (row.type !== 'write-off') return false
      const isMine = await isLikeMoved(writeoffDetail(cafeId, row.id), lines, {
        fromDepartmentName: departmentName(departmentFrom),
        comment,
      })
      return isMine === true ? isDated(row, date) : isMine
    },
    called: (_, { departmentFrom }) => called('write-off', departmentName(departmentFrom)),
  },
)
