/*
 * Plays a server that keeps a history of bookings and checks that a deed whose answer failed still
 * ends up there once. The stubbed fetch reads `fate` at each write and puts new rows at the front
 * of `history`, which is also what reads are answered with. `history` is emptied before each test,
 * but `fate` keeps its last value, so a test sets it before it books.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { useBudgetBooking, type BudgetDeed } from './booking'
import { makeBudgetPayment } from './records'

/**
 * `body.amount` is positive and `row.amount` negative: the history shows an expense below 0, and
 * `rowsLike` compares rows with `row`.
 */
const salary: BudgetDeed = {
  cafeId: 1,
  type: 'exp',
  body: {
    ...makeBudgetPayment('exp'),
    budgetNameId: 2,
    worker: 3,
    fromFinanceId: 5,
    amount: 617.25,
  },
  row: { from: 'Зарплата', where: 'Сейф', amount: -617.25, comment: '' },
}
const transfer: BudgetDeed = {
  cafeId: 1,
  type: 'transfer',
  body: { fromFinanceId: 1, toFinanceId: 5, amount: 617.25 },
  row: { from: 'Касса', to: 'Сейф', amount: 617.25 },
}

/** A server that books what reaches it; each write is answered, refused or lost on one of two ways. */
let history: object[]
/**
 * After `refused` and `lost before` no row exists; after `lost after` and `gateway` it does,
 * though the caller sees a failure there, too.
 */
let fate: 'answered' | 'refused' | 'lost before' | 'lost after' | 'gateway'

/**
 * Counts the rows before the new one is put in: with one row there, the next gets mark 2.
 */
const rowOf = ({ type, row }: BudgetDeed) => {
  const mark = history.length + 1
  // Transfers have no id: their time tells them apart.
  return type === 'transfer' ? { ...row, date: `2027-03-05 16:00:0${mark}` } : { ...row, id: mark }
}

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  if (!url.endsWith('/add')) return new Response(JSON.stringify(history))
  if (fate === 'refused') return new Response('{}', { status: 422 })
  if (fate === 'lost before') throw new TypeError('Failed to fetch')
  const deed = url.includes('transfer') ? transfer : salary
  const sent = JSON.parse(String(body)) as { amount?: number; payment?: { amount: number } }
  // A payment is sent nested under `payment`, a transfer flat. The sign comes from the deed's row:
  // 617.25 sent for the salary is kept as -617.25.
  const amount = Math.sign(deed.row.amount) * Number(sent.payment?.amount ?? sent.amount)
  history = [{ ...rowOf(deed), amount }, ...history]
  if (fate === 'gateway') return new Response('{}', { status: 504 })
  if (fate === 'lost after') throw new TypeError('Failed to fetch')
  return new Response('{}')
})

const cases = [salary, transfer].flatMap((deed) =>
  (['refused', 'lost before', 'lost after', 'gateway'] as const).map(
    (first) => [deed.type, first, deed] as const,
  ),
)

beforeEach(() => {
  history = []
})

test.each(cases)('%s that was %s is booked once by the next press', async (_, first, deed) => {
  // The same was booked before: it mustn't be taken for the new one.
  history = [rowOf(deed)]
  const { book } = useBudgetBooking()
  fate = first
  await expect(book(deed)).rejects.toThrow()
  fate = 'answered'
  expect(await book(deed)).toEqual(deed)
  // One row from before and one from both presses together.
  expect(history).toHaveLength(2)
  // Whoever sends the same again means it.
  await book(deed)
  expect(history).toHaveLength(3)
})

test('after a lost answer another sum goes out only once the user knows of the first', async () => {
  const { book, findBooked } = useBudgetBooking()
  const other = { ...transfer, body: { ...transfer.body, amount: 900 } } as BudgetDeed
  fate = 'lost after'
  await expect(book(transfer)).rejects.toThrow()
  fate = 'answered'
  // The press for 900 resolves with the first transfer and sends nothing, so one row remains.
  expect(await book(other)).toEqual(transfer)
  expect(history).toHaveLength(1)
  expect(await findBooked(transfer)).toBeUndefined()
  expect(await book(other)).toEqual(other)
  expect(history).toHaveLength(2)
})

test('a form whose page is opened anew while its request runs has to wait for it', async () => {
  const { book, isRunning } = useBudgetBooking()
  fate = 'answered'
  const booked = book(salary)
  // Read before the answer is awaited; `keyOf` keeps `1/exp` and `1/transfer` apart.
  expect([isRunning(salary), isRunning(transfer)]).toEqual([true, false])
  await booked
  expect(isRunning(salary)).toBe(false)
  fate = 'refused'
  await expect(book(salary)).rejects.toThrow()
  expect(isRunning(salary)).toBe(false)
})
