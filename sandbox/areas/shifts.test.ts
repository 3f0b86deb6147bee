// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { db } from '../state.ts'
import { startSandbox } from '../testing.ts'
import { resetFloor, setMinutes } from './floor/testFloor.ts'

/* eslint-disable @typescript-eslint/no-explicit-any -- answers are plain data */

let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => (sandbox = await startSandbox()))
afterAll(() => sandbox.close())
beforeEach(resetFloor)

const [owner, waiter] = [1, 2]
/**
 * Every call made through post is also a check: it has to answer 200 without an error. The path is
 * compared along with them so that a failure names the call.
 */
async function post(path: string, body: object = {}, user = owner) {
  const answer = await sandbox.caller(`user-${user}`).post(`/api/${path}`, body)
  expect([path, answer.status, answer.body.error]).toEqual([path, 200, undefined])
  return answer.body
}

/**
 * The terminal lists one record a person, and which one may change after a closing, so the id is
 * asked for anew before each turn.
 */
const shiftOf = async (userId: number) => {
  const { body } = await sandbox.caller('user-1').get('/api/cafe/1/terminal')
  return body.shift.shiftUser.find((one: any) => one.userId === userId)
}
/**
 * The shift is the waiter's in each case; user only says who asks, as the owner may close it too.
 */
const turn = async (deed: 'open' | 'close', user = waiter) =>
  post(`cafe/1/shift/user/${deed}`, { id: (await shiftOf(waiter)).id }, user)

/** Sells black teas for 320 each; they are paid when the answer is called. */
async function sell(quantity: number) {
  const order = { tileId: 3, menuId: 101, quantity }
  await post('cafe/1/terminal/menu/add', order, waiter)
  const { receipts } = await post('cafe/1/terminal/prepay/tile', { tileId: 3 })
  const { id: receiptId } = receipts.find((one: any) => one.tileId === 3)
  const accounts = [{ id: 1, value: 320 * quantity }]
  return () =>
    post('cafe/1/terminal/pay/receipt/start', { precheckReceipt: { receiptId, accounts } })
}

const place = { cafeId: 1, userId: waiter }
const detail = () =>
  post('employees/salary/detail', { ...place, from: '2026-05-20', to: '2026-05-22' })
/**
 * Cut to 16 characters, a time ends with its minutes, which hides the half minutes that some tests
 * add.
 */
const incomes = async () =>
  (await detail()).salaryHistory.map((one: any) => [one.createdAt.slice(0, 16), one.amount])

test('two shifts of a person are two, though the cafe stays open; each is paid for its own sales', async () => {
  await turn('open')
  await (
    await sell(10)
  )()
  setMinutes(600.5)
  await turn('close')
  const first = await shiftOf(waiter)
  // He comes ten minutes early.
  setMinutes(1240)
  // At 639.5 minutes after the closing it is far past the hour in which a closed shift goes on, so
  // this opening needs another record.
  await turn('open')
  expect((await shiftOf(waiter)).id).not.toBe(first.id)
  await (
    await sell(30)
  )()
  setMinutes(1840.5)
  await turn('close')
  // 1500 each, 3 % of 3200 and 5 % of 9600.
  expect(await incomes()).toEqual([
    ['2026-05-21 15:50', 1980],
    ['2026-05-20 19:10', 1596],
  ])
  // Closed by mistake, it goes on as one.
  setMinutes(1845.5)
  await turn('open')
  setMinutes(1860.5)
  await turn('close')
  const { shifts } = await detail()
  // The five minutes in between aren't worked: 600.5 before and 15 after make 615.5, cut to 615.
  expect(shifts.map((one: any) => one.workedMinutes)).toEqual([615, 600])
  expect((await incomes()).map(([, amount]: [string, number]) => amount)).toEqual([1980, 1596])
})

test.each([
  ['the cafe alone', false],
  ['both shifts', true],
])('after a closing by mistake a shift goes on and is paid as one: %s', async (_, isOwnClosed) => {
  await turn('open')
  await (
    await sell(10)
  )()
  const cafeShift = () => db().cafeShifts.findLast(({ cafeId }) => cafeId === 1)!
  // Receipts still open could keep the cafe from closing, so they are taken out of the state
  // first.
  db().receipts = db().receipts.filter(({ closedAt }) => closedAt !== null)
  setMinutes(300)
  if (isOwnClosed) await turn('close')
  await post('cafe/1/shift/cafe/close', { id: cafeShift().id })
  await post('cafe/1/shift/cafe/open')
  if (isOwnClosed) await turn('open')
  // Paid as two shifts, these sales would bring 96 and 480; as one, 5 % of the sum brings 640.
  await (
    await sell(30)
  )()
  setMinutes(600)
  await turn('close')
  // 1500 and 5 % of 12 800.
  expect((await incomes()).map(([, amount]: [string, number]) => amount)).toEqual([2140])
})

// The numbers are the minutes of the cafe's closing and opening, then the shifts expected. He acts
// ten minutes after the opening, and goesOn decides. First row: the cafe closed 510 minutes ago,
// over an hour, so a new shift begins. Second: it closed only 10 minutes ago, but he opened 1110
// minutes ago, over 16 hours. Third: 10 and 490 minutes, so the old shift goes on.
test.each([
  ['forgotten overnight, it is over when the next day has begun', 600, 1100, 2],
  ['forgotten with the cafe, as well', 1100, 1100, 2],
  ['a night’s people work on when the cafe’s shift changes', 480, 480, 1],
])('who closes and opens his shift at once: %s', async (_, closing, opening, count) => {
  db().habits.ownShift = 'anew'
  await turn('open')
  db().receipts = db().receipts.filter(({ closedAt }) => closedAt !== null)
  setMinutes(closing)
  await post('cafe/1/shift/cafe/close', {
    id: db().cafeShifts.findLast((one) => one.cafeId === 1)!.id,
  })
  setMinutes(opening)
  await post('cafe/1/shift/cafe/open')
  setMinutes(opening + 10)
  await turn('close')
  await turn('open')
  // Since now, or the till would take it for the forgotten one again.
  const opened = new Date(Date.UTC(2026, 4, 20, 9, 20 + opening)).toISOString()
  // Minute 0 is 09:10 UTC, so with an opening at 480 he begins at 17:20; with 1100 the minutes
  // carry over into 03:40 of the next day.
  expect((await shiftOf(waiter)).openShift.slice(0, 16)).toBe(opened.slice(0, 16).replace('T', ' '))
  // Closed by mistake once more, it stays one.
  await turn('close')
  // By now the shift just begun or resumed passes goesOn in each row, so no further record may
  // appear.
  await turn('open')
  setMinutes(opening + 300)
  await turn('close')
  const { shifts } = await detail()
  expect(shifts).toHaveLength(count)
  // He came two hours before his time.
  expect(shifts[0].start).not.toBeNull()
  expect(await incomes()).toHaveLength(count)
})

test('a table that pays after its waiter has gone brings him his share', async () => {
  await turn('open')
  // Ordered now but not paid: the function is called at minute 90, half an hour after he has gone.
  const payAll = [await sell(10)]
  setMinutes(60)
  await turn('close')
  setMinutes(90)
  for (const pay of payAll) await pay()
  const expected = [
    ['2026-05-20 10:40', 96],
    ['2026-05-20 10:10', 1500],
  ]
  // Newest first: the 1500 is booked at his closing, the 3 % of 3200 only when the table pays.
  expect(await incomes()).toEqual(expected)
  const { salary } = await post('employees/salary', { from: '2026-05-20', to: '2026-05-20' })
  const line = salary[0].employees.find((one: any) => one.userId === waiter)
  expect(line).toMatchObject({ sumSalaryAmount: 1500, sumSalaryAmountReward: 96 })
})

test.each([
  ['another role', 'update', { roleId: 5, permissions: [] }],
  ['no job any more', 'delete', {}],
])('a shift is paid by the role that it was opened with: %s', async (_, deed, change) => {
  await turn('open')
  await (
    await sell(10)
  )()
  setMinutes(60)
  await post(`employees/employees/${deed}`, { ...place, ...change })
  // It ends with the job, but not with the role.
  if (deed === 'update') await turn('close', owner)
  const { shifts, salaryBalance } = await detail()
  expect(shifts).toMatchObject([{ roleName: 'Официант', salaryAmount: 1500 }])
  expect((await incomes())[0][1]).toBe(1596)

  // Paid, he stays in the salaries of that day, whatever has become of him.
  await post('employees/salary/payment', { ...place, amount: salaryBalance, withdrawFrom: 3 })
  const employeesOn = async (day: string) =>
    (await post('employees/salary', { from: day, to: day })).salary[0].employees
  const his = expect.objectContaining({ userId: waiter, sumSalaryAmountReward: 96 })
  expect(await employeesOn('2026-05-20')).toContainEqual(his)
})
