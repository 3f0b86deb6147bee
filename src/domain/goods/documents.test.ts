/*
 * Runs the five ways of booking goods against a stubbed server with a journal, one count of
 * remains and a line that can fail. A sent document goes through `book`, which adds a row and the
 * detail that its page would show; the code under test then reads both back to learn whether a
 * document without an answer has arrived. `line` and `habits` set how the server behaves and are
 * reset before each test, as are the journal and the clock. `press` lets the waits of a call pass
 * on fake time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { answerQuestions } from '@/core/ask'
import { makeUserProfile } from '@/core/session/records'
import { useUserStore } from '@/core/session/user'
import { addDisplacement, addPosting, addSupply, moveGoods, writeOffGoods } from './documents'
import { useGoodsStore } from './store'

const [bar, kitchen] = [3, 4]
const [milk, mug] = [
  { id: 1, stockName: 'Молоко' } as const,
  { id: 2, stockName: 'Кружка' } as const,
]

interface Entry {
  id: number
  type: string
  createdAt: string
  /** What the page of the document says. */
  detail: object
}

let journal: Entry[]
/** Movements are told in packages, as they were sent; supplies are dated by when they were made. */
let habits: { inPackages?: boolean; datesSupplies?: boolean }
let remains: number
/** How the line fails: before the server hears of a document, after it has booked it, or for good. */
let line: 'up' | 'lost request' | 'lost answer' | 'refused' | 'gateway' | 'down'
let isDown: boolean
const checks = vi.fn()

const nameOf = (id: number) => [milk, mug].find((one) => one.id === id)!.stockName
const departments: Record<number, string> = { [bar]: 'Бар', [kitchen]: 'Кухня' }

interface Body {
  stockOperationId?: number
  receiptDate: string
  date?: string
  comment: string
  departmentFrom: number
  departmentTo?: number
  departmentId?: number
  data: { stockId: number; amount: number; packaging: number; price: number }[]
}

function book(path: string, body: Body, fio = 'Орлова Марина') {
  const { comment, data, departmentFrom, departmentTo = body.departmentId ?? 0 } = body
  // Milk with an amount of 2 and a packaging of 12 is told as 24, or as 2 where `inPackages` is
  // set. Without a packaging the amount stays as it is.
  const moved = {
    fio,
    comment,
    fromDepartmentName: departments[departmentFrom],
    toDepartmentName: departments[departmentTo],
    items: data.map(({ stockId, amount, packaging }) => ({
      stockName: nameOf(stockId),
      amount: amount * (habits.inPackages ? 1 : packaging || 1),
    })),
  }
  const bought = { suppliersName: 'Сад', departmentId: bar, comment, items: data }
  // A displacement of its own kind travels by the supply path, so the path alone doesn't tell it
  // from a supply.
  const isDisplaced = body.stockOperationId === 1
  // Movements are dated by when they were made.
  const made = new Date().toISOString().slice(0, 19).replace('T', ' ')
  // All four pairs are built and the path picks one. A write-off names its time without seconds,
  // so they are added to match the journal's form.
  const [type, createdAt] = {
    supply: isDisplaced
      ? ['displacement', made]
      : ['supply', habits.datesSupplies ? made : body.receiptDate],
    moving: ['moving', made],
    posting: ['posting', made],
    writeoff: ['write-off', `${body.date}:00`],
  }[path] as [string, string]
  const detail = type === 'supply' ? bought : moved
  journal.push({ id: journal.length + 1, type, createdAt, detail })
}

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  if (line === 'down' && isDown) throw new TypeError('Failed to fetch')
  const [, id] = /detail\/(\d+)$/.exec(url) ?? []
  if (id) return Response.json(journal.find((one) => one.id === Number(id))!.detail)
  if (url.endsWith('/stock/receipt')) {
    const { dateFrom, dateTo } = JSON.parse(String(body)) as { dateFrom: string; dateTo: string }
    // Compared as text, which works because the year comes first; the end itself is left out.
    const isShown = ({ createdAt }: Entry) => createdAt >= dateFrom && createdAt < dateTo
    return Response.json({ history: journal.filter(isShown) })
  }
  const sent = JSON.parse(String(body)) as Body
  if (url.endsWith('/check')) {
    checks()
    // An amount equal to the remains is still enough: 14 of 14 passes. The callers count the short
    // items, so one empty object will do.
    const isShort = sent.data.some(({ amount }) => amount > remains)
    return Response.json({ status: isShort ? 'not_enough' : 'ok', items: isShort ? [{}] : [] })
  }
  if (line === 'refused') return Response.json({}, { status: 422 })
  if (line !== 'lost request') {
    book(/(\w+)\/add$/.exec(url)![1]!, sent)
    // One count serves all goods, and only the first line lowers it.
    remains -= Number(sent.data[0]!.amount)
  }
  // Set only after a document has got through: with `down` the first one is booked, then every
  // request fails, the reading of the journal included.
  isDown = true
  if (line === 'gateway') return Response.json({}, { status: 502 })
  if (line !== 'up') throw new TypeError('Failed to fetch')
  return Response.json({})
})

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2027-03-05T10:00:00Z') })
  line = 'up'
  isDown = false
  journal = []
  habits = {}
  remains = 14
  checks.mockClear()
  // Gives the name that `book` writes as `fio` by default, so that these rows count as the user's
  // own.
  useUserStore().user = makeUserProfile({ userId: 1, firstName: 'Марина', lastName: 'Орлова' })
  const goods = useGoodsStore()
  goods.stockPosition = [milk, mug] as never
  goods.suppliers = [{ id: 5, name_alias: 'Сад' }]
  goods.departments = Object.entries(departments).map(([id, name]) => ({ id: Number(id), name }))
})
afterEach(() => vi.useRealTimers())

/** The outcome, however long the press stays busy. */
async function press<T>(work: Promise<T>): Promise<T | Error> {
  // Caught before the clock moves, or a failure during the wait would be an unhandled rejection.
  // It comes back as a value.
  const outcome = work.catch((failure: Error) => failure)
  await vi.advanceTimersByTimeAsync(30_000)
  return outcome
}

const heading = { _id: 'a', date: '2027-03-05 10:00:00', legalEntityId: 1, balanceId: 0 }
const supply = (comment = '') => ({
  ...heading,
  comment,
  suppliersId: 5,
  departmentId: bar,
  lines: [{ stockId: milk.id, amount: 2, packaging: 12, price: 90.5 }],
})

test.each(['lost request', 'lost answer', 'refused', 'gateway'] as const)(
  'a document is booked once after a %s',
  async (failure) => {
    // The same goods came this morning: they are no sign of this document.
    await addSupply(1, supply())
    line = failure
    const first = await press(addSupply(1, supply()))
    // After a lost answer or a 502 the same press finds the new row in the journal and succeeds.
    // In the other two cases nothing was booked, so the user has to press again.
    expect(first instanceof Error).toBe(failure === 'lost request' || failure === 'refused')
    line = 'up'
    if (first instanceof Error) await press(addSupply(1, supply()))
    expect(journal).toHaveLength(2)
  },
)

test('a change after a lost answer is told, not booked beside it', async () => {
  // The document is booked, but the journal can't be read either, so this press ends without
  // knowing.
  line = 'down'
  await press(addSupply(1, supply()))
  line = 'up'
  // The row found is the one with the old comment, so the second press fails and hands it over,
  // under the `_id` of the document entered.
  expect(await press(addSupply(1, supply('ещё ящик')))).toMatchObject({
    name: 'DoneBefore',
    row: { id: 1, type: 'supply', _id: 'a' },
  })
  expect(journal).toHaveLength(1)
})

test.each([
  ['posting', addPosting, 'pieces'],
  ['posting', addPosting, 'packages'],
  ['displacement', addDisplacement, 'pieces'],
])('a %s whose answer was lost is found, whatever day it names', async (_, add, told) => {
  habits.inPackages = told === 'packages'
  const lines = [...supply().lines, { stockId: mug.id, amount: 5, packaging: null, price: 0 }]
  // The journal dates the row 5 March, not 20 January. The search spans both: from 31 days before
  // the earlier date to a day after the later one.
  const document = { ...supply(), date: '2027-01-20 10:00:00', lines }
  // The same was booked this morning, and is meant once more.
  await press(add(1, document))
  line = 'lost answer'
  // Another `_id` makes this a document of its own, though its content is the same.
  expect(await press(add(1, { ...document, _id: 'b' }))).not.toBeInstanceOf(Error)
  expect(journal).toHaveLength(2)
})

test('a supply that the journal dates by when it was made is asked about', async () => {
  const questions = vi.fn(async () => false)
  answerQuestions(questions)
  habits.datesSupplies = true
  line = 'lost answer'
  // The journal will say 5 March, so `isDated` answers `perhaps` and the user is asked.
  const document = { ...supply(), date: '2027-03-04 10:00:00' }
  expect(await press(addSupply(1, document))).not.toBeInstanceOf(Error)
  expect(questions).toHaveBeenCalledOnce()
  expect(journal).toHaveLength(1)
})

const mugs = { _id: 'b', comment: '', lines: [{ stockId: mug.id, amount: 5 }] }

test.each([
  ['the same goods', mug.id, 5],
  ['other goods', milk.id, 1],
])('a colleague who moves %s moves none of mine', async (_, stockId, amount) => {
  const displacement = { ...mugs, departmentFrom: bar, departmentTo: kitchen }
  line = 'lost request'
  // Not awaited, so that the colleague's row gets in while this press is still under way.
  const first = press(moveGoods(1, displacement))
  const data = [{ stockId, amount, packaging: 1, price: 0 }]
  book('moving', { ...displacement, data, receiptDate: '' }, 'Белов Олег')
  // With the same goods only `fio` tells the two rows apart; the press must not take the
  // colleague's row for its own.
  expect(await first).toBeInstanceOf(Error)
  line = 'up'
  await press(moveGoods(1, displacement))
  expect(journal).toHaveLength(2)
})

test('goods that were moved on Friday, unheard, are not moved again on Monday', async () => {
  const displacement = { ...mugs, departmentFrom: bar, departmentTo: kitchen }
  line = 'down'
  await press(moveGoods(1, displacement))
  line = 'up'
  // A move has no date of its own, so the search counts from now: 31 days back from 8 March is 5
  // February, and Friday's row lies within.
  vi.setSystemTime(new Date('2027-03-08T09:00:00Z'))
  expect(await press(moveGoods(1, displacement))).not.toBeInstanceOf(Error)
  expect(journal).toHaveLength(1)
})

test('a write-off that nobody heard of is not missed a second time', async () => {
  const writeOff = { ...mugs, date: '2027-03-05 10:00', departmentFrom: bar }
  // Takes all 14 that remain, so that a second check would find 0 and report a shortage.
  const all = { ...writeOff, lines: [{ stockId: mug.id, amount: 14 }] }
  line = 'down'
  expect(await press(writeOffGoods(1, all, false))).toBeInstanceOf(Error)
  line = 'up'
  await press(writeOffGoods(1, all, false))
  // The second press found the row in the journal and so never reached the check.
  expect(checks).toHaveBeenCalledOnce()
  expect(journal).toHaveLength(1)
  // It is told before anything is booked, and booked once that is confirmed.
  expect(await press(writeOffGoods(1, writeOff, false))).toHaveLength(1)
  // With `true` the check is skipped, and 5 are written off although none remain.
  await press(writeOffGoods(1, writeOff, true))
  expect(journal).toHaveLength(2)
})
