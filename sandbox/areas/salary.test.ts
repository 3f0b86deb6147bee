// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accountsOf, balanceOf } from '../accounts.ts'
import { startSandbox } from '../testing.ts'
import { sumOf } from './floor/money.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => {
  // Months count from zero, so 2 is March, and in UTC the moment falls on the last day of
  // `period`. What the tests book is therefore expected within it.
  sandbox = await startSandbox(Date.UTC(2027, 2, 5, 16))
})
afterAll(() => sandbox.close())

const period = { from: '2027-01-01', to: '2027-03-05' }
/**
 * The waiter himself: the first test finds his own salary under this user id.
 */
const place = { cafeId: 1, userId: 2 }

test('shifts, bonuses, fines and payments give the same salary wherever it is asked for', async () => {
  const owner = await sandbox.signIn('owner')
  const waiter = await sandbox.signIn('waiter')
  const detailOf = async (caller = owner) =>
    (await caller.post('/api/employees/salary/detail', { ...place, ...period })).body
  const before = await detailOf()
  expect(before.balance.map((one: { accountBalance: number }) => one.accountBalance)).toEqual([
    66573, 62703, 60000, 31000, 18400,
  ])

  const order = '/api/employees/employees/salary'
  // Both amounts are sent as positive numbers; the type alone decides that the penalty is taken
  // off.
  for (const [type, amount] of [
    ['reward', 617.25],
    ['penalty', 100.1],
  ]) {
    expect((await owner.post(order, { ...place, salary: { type, amount } })).status).toBe(200)
  }
  // The amount is a text here, as a form may send it, and has to count like a number.
  const pay = { ...place, amount: '500.05', withdrawFrom: 3, comment: 'Аванс' }
  expect((await owner.post('/api/employees/salary/payment', pay)).status).toBe(200)

  const detail = await detailOf()
  // The salary owed grows by 617.25 - 100.1 - 500.05 = 17.1. `sumOf` adds on both sides, so the
  // exact comparison doesn't trip over binary fractions.
  expect(detail.salaryBalance).toBe(sumOf([before.salaryBalance, 617.25, -100.1, -500.05]))
  // The history is newest first, so the payment, booked last, leads it, and the balance after it
  // is the balance of today.
  expect(detail.salaryHistory[0]).toMatchObject({
    type: 'payment',
    amount: -500.05,
    withdrawFrom: 'Сейф',
    salaryUserBalanceAfterTransaction: detail.salaryBalance,
  })
  // The safe is the third account and held 60000 in the list above: 60000 - 500.05 = 59499.95.
  expect(balanceOf(accountsOf(1)[2]!)).toBe(59499.95)

  const { employees } = (await owner.post('/api/employees/salary', period)).body.salary[0]
  const line = employees.find((one: { userId: number }) => one.userId === 2)
  const amounts = (list: Record<string, number>[], field: string) =>
    sumOf(list.map((one) => one[field]!))
  // The list and the detail add up the same shifts separately, so equal sums show that both use
  // the same period and pay.
  expect(line.sumSalaryAmount).toBe(amounts(detail.shifts, 'salaryAmount'))
  expect(line.sumSalaryAmountReward).toBe(amounts(detail.shifts, 'salaryAmountReward'))
  const payments = detail.salaryHistory.filter((one: { type: string }) => one.type === 'payment')
  // Payments are negative in the history but positive in the list's total, hence the sign.
  expect(line.sumSalaryHistoryAmount).toBe(-amounts(payments, 'amount'))

  const own = (await waiter.post('/api/profile/salary', period)).body.salary
  expect(own).toMatchObject([{ cafeId: 1, employees: [line] }])
  // What lies on the cafe's accounts is none of his business.
  expect(await detailOf(waiter)).toEqual({ ...detail, balance: [] })
})

test('a payment can be taken back in the budget, and is owed again', async () => {
  const owner = await sandbox.signIn('owner')
  const owed = async () =>
    (await owner.post('/api/employees/salary/detail', { ...place, ...period })).body.salaryBalance
  // The data isn't rebuilt between these tests, so the bookings of the first one are still there
  // and the debt is compared with its value now, not with a fixed number.
  const before = await owed()
  const payment = { ...place, amount: 100.25, withdrawFrom: 3, comment: 'Аванс' }
  await owner.post('/api/employees/salary/payment', payment)
  // The lower-case query must find "Аванс". The first test left a payment with the same comment,
  // so the first row has to be the newest.
  const history = { skip: 0, limit: 50, query: 'аванс', type: [] }
  const [row] = (await owner.post('/api/cafe/1/budget/payment', history)).body
  expect(row).toMatchObject({ from: 'Сейф', where: 'Зарплата', amount: -100.25 })
  expect((await owner.post('/api/cafe/1/budget/payment/delete', row)).status).toBe(200)
  expect(await owed()).toBe(before)
})

test('refuses what takes too much, gives nothing or comes from the wrong hands', async () => {
  const [owner, waiter] = [await sandbox.signIn('owner'), await sandbox.signIn('waiter')]
  const payment = { ...place, amount: 100, withdrawFrom: 3 }
  const path = '/api/employees/salary/payment'
  // In order: nothing to pay, more than the account holds, an account the cafe can't pay from, a
  // waiter paying himself, and a waiter looking at somebody else's salary.
  const statuses = [
    await owner.post(path, { ...payment, amount: 0 }),
    await owner.post(path, { ...payment, amount: 1_000_000 }),
    await owner.post(path, { ...payment, withdrawFrom: 6 }),
    await waiter.post(path, payment),
    await waiter.post('/api/employees/salary/detail', { cafeId: 1, userId: 3 }),
  ].map(({ status }) => status)
  expect(statuses).toEqual([422, 422, 422, 403, 403])
})
