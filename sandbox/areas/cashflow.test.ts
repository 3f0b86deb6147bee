// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { db } from '../state.ts'
import { startSandbox } from '../testing.ts'
import { sumOf } from './floor/money.ts'
import { shiftReceipts } from './statistics.ts'

/**
 * One sandbox serves all the tests in turn, so what one test changes in db() is still there for
 * the next.
 */
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>

beforeAll(async () => {
  // Months count from zero in Date.UTC, so this is 20 May 2026, 09:10 UTC, or 12:10 in Moscow.
  sandbox = await startSandbox(Date.UTC(2026, 4, 20, 9, 10))
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

type Rows = Record<string, number>[]
const everything = { from: '2000-01-01', to: '2100-01-01' }
const odds = '/api/cafe/1/odds'
const ask = async (path: string, period: object = everything) =>
  (await owner.post(odds + path, period)).body
/**
 * A row without the field counts as 0.
 */
const sumIn = (rows: Rows, field: string) => sumOf(rows.map((row) => row[field] ?? 0))

test('every level adds up to the one above, down to the last receipt', async () => {
  const { income, expenses } = await ask('')
  for (const [side, { sum, category }] of Object.entries({ income, expenses })) {
    expect(sumIn(category, 'sum')).toBe(sum)
    for (const { code, sum: whole } of category) {
      const { data } = await ask(`/${side}/${code}`)
      // Days of sales and supply lines carry sum, the other rows amount. The code is compared
      // along with the total so that a failure names its category.
      expect([code, sumIn(data, ['sales', 'supply'].includes(code) ? 'sum' : 'amount')]).toEqual([
        code,
        whole,
      ])
    }
  }
  const days = (await ask('/income/sales')).data
  expect(days).toHaveLength(31)
  for (const { date, sum, cash, nonCash, transactionAmount } of days) {
    // Turns 2026-05-20 into 20.05.2026, the form that the route for one day takes.
    const path = `${odds}/income/sales/${date.split('-').reverse().join('.')}`
    const { body: day } = await owner.get(path)
    expect(day.sum).toBe(sum)
    expect(cash + nonCash).toBe(sum)
    expect(day.checks).toHaveLength(transactionAmount)
    expect(sumIn(day.checks, 'sum')).toBe(sum)
    expect(sumIn([...day.selling.guests, ...day.selling.menu], 'sum')).toBe(sum)
    for (const { id, sum: paid } of day.checks) {
      const { check } = (await owner.get(`${odds}/income/sales/check/${id}`)).body
      // Three figures must agree: the receipt's row in the day, its own page, and the lines on
      // that page. The id is there to identify a receipt that fails.
      expect([id, check.sum, sumIn(check.selling, 'payedSum')]).toEqual([id, paid, paid])
    }
  }
})

test('the report agrees with shifts, goods, salaries and accounts', async () => {
  const { income, expenses } = await ask('')
  // Undefined for a category that the report left out because its sum was zero.
  const sumOfCode = (code: string) =>
    [...income.category, ...expenses.category].find((one) => one.code === code)?.sum

  const shifts = db().cafeShifts.filter(({ cafeId }) => cafeId === 1)
  expect(sumOfCode('sales')).toBe(
    sumOf(shifts.map((shift) => shiftReceipts(shift).receipts.totalSum)),
  )

  const allDays = { dateFrom: '2000-01-01', dateTo: '2999-01-01' }
  const { history } = (await owner.post('/api/cafe/1/stock/receipt', allDays)).body
  const supplies = history.filter((one: { type: string }) => one.type === 'supply')
  expect(sumOfCode('supply')).toBe(sumIn(supplies, 'sum'))

  const { salary } = (await owner.post('/api/employees/salary', everything)).body
  expect(sumOfCode('salary')).toBe(sumIn(salary[0].employees, 'sumSalaryHistoryAmount'))

  // The budget's history names every payment that isn't a sale or a supply.
  const wholeHistory = { skip: 0, limit: 1000, query: '', type: [] }
  // The limit is set high because a request without one gets only 50 rows.
  const payments = (await owner.post('/api/cafe/1/budget/payment', wholeHistory)).body
  // Deleted payments stay in the history, but the report doesn't count them.
  const standing = payments.filter((one: { isDeleted: boolean }) => !one.isDeleted)
  // Amounts in the history are signed, expenses being negative. With income 1000, of which sales
  // 700, and expenses 500, of which supply 200, the history must give 300 - 300 = 0.
  expect(sumIn(standing, 'amount')).toBe(
    sumOf([income.sum, -sumOfCode('sales'), -expenses.sum, sumOfCode('supply')]),
  )

  const open = (await owner.post('/api/cafe/1/finance/statistics', everything)).body[0]
  // Days come latest first, so the first one is today, the day of the open shift.
  const [today] = (await ask('/income/sales')).data
  expect([open.customerAmount, open.totalSum]).toEqual([today.clientAmount, today.sum])

  // What deposits brought counts once it is spent; transfers leave the sum of all accounts alone.
  const moved = db().movements.filter((one) => one.cafeId === 1 && one.kind !== 'deposit')
  // A deposit counts as spent once it belongs to a receipt.
  const spentDeposits = db().deposits.filter((one) => one.cafeId === 1 && one.receiptId !== null)
  expect(sumOf([income.sum, -expenses.sum])).toBe(
    sumOf(
      [...moved, ...spentDeposits.map(({ amount }) => ({ amount: -amount }))].map(
        (one) => one.amount,
      ),
    ),
  )
})

test('a period is two moments; a sale belongs to the day its shift opened', async () => {
  // The shift opens at 06:00 in UTC, 09:00 in Moscow, and closes eleven hours later.
  const shift = db().cafeShifts.find(({ id }) => id === 430)!
  // Kept so that the shift can be put back before the later tests read the same data.
  const start = shift.startedAt
  const receipt = db().receipts.find(({ cafeShiftId }) => cafeShiftId === 430)!
  // Moscow is three hours ahead of UTC, so these bounds are 19 May there, from 00:00:00 to
  // 23:59:59.
  const day = { from: '2026-05-18 21:00:00', to: '2026-05-19 20:59:59' }
  const before = (await ask('/income/sales', day)).data
  expect(before).toMatchObject([{ date: '2026-05-19', sum: 11540, transactionAmount: 8 }])
  // Opened at half past midnight, paid whenever.
  shift.startedAt = Date.UTC(2026, 4, 18, 21, 30)
  // This is 00:30 on 20 May in Moscow, outside the period, yet the day's sum must stay 11540
  // because only the shift's opening counts.
  receipt.closedAt = Date.UTC(2026, 4, 19, 21, 30)
  expect((await ask('/income/sales', day)).data).toMatchObject([{ date: '2026-05-19', sum: 11540 }])
  shift.startedAt = start

  // A supply is placed by its own date and has nothing to do with shifts.
  expect((await ask('/expenses/supply', day)).data).toMatchObject([{ name: 'Лимон', sum: 1600 }])
})

test('removed lines tell who took them off, also with the whole receipt', async () => {
  const { delSelling } = (await owner.get(`${odds}/income/sales/20.05.2026`)).body
  expect(delSelling).toMatchObject([
    { checkId: 1250, comment: 'Ошибка ввода', selling: { amount: 1, sum: 260 } },
    { checkId: 1252, comment: 'Гость ушёл', selling: { positionName: 'Эспрессо', sum: 150 } },
  ])
})

test('the export is a workbook, and each page asks for its right', async () => {
  // Uses fetch directly because the test needs the raw bytes and the headers of the answer.
  const answer = await fetch(`http://${sandbox.address}${odds}/export`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${owner.token}`, 'Content-Type': 'application/json' },
    body: JSON.stringify(everything),
  })
  expect(answer.headers.get('content-disposition')).toContain('odds.xlsx')
  const text = Buffer.from(await answer.arrayBuffer()).toString()
  // An xlsx file is a zip archive, and these four bytes open one.
  expect(text).toMatch(/^PK\x03\x04/)
  // Plain text can be found in the bytes only while the archive's parts are stored uncompressed.
  expect(text).toContain('Сальдо денежных потоков')
  const waiter = await sandbox.signIn('waiter')
  // A missing right is answered with 401.
  expect((await waiter.post(odds, everything)).status).toBe(401)
})
