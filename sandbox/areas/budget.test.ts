// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accountsOf, balanceOf } from '../accounts.ts'
import { startSandbox } from '../testing.ts'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
// One sandbox serves the whole file, so money booked in one test is still there in the next.
beforeAll(async () => {
  sandbox = await startSandbox(Date.UTC(2027, 2, 5, 16))
})
afterAll(() => sandbox.close())

const path = '/api/cafe/1/budget'
const [cash, bank, safe] = [1, 2, 3]
/**
 * Reads the balance from the sandbox's state in this same process, past the API, so the answers
 * are checked against something other than themselves.
 */
const held = (accountId: number) => balanceOf(accountsOf(1).find(({ id }) => id === accountId)!)
const page = { skip: 0, limit: 50, query: '', type: [] }
/**
 * A base that each test completes with an item and an amount. It is paid from the safe, and worker
 * 0 means that nobody is named.
 */
const expense = { type: 'exp', budgetName: '', worker: 0, fromFinanceId: safe, comment: '' }

test('a salary is booked once: for the person, the account and the histories', async () => {
  const owner = await sandbox.signIn('owner')
  // The period ends on the sandbox's today, so a payment made during the test falls within it.
  const salaryOf = async () => {
    const period = { from: '2027-01-01', to: '2027-03-05' }
    const { body } = await owner.post('/api/employees/salary/detail', {
      cafeId: 1,
      userId: 2,
      ...period,
    })
    return body
  }
  const before = await salaryOf()
  const payment = { ...expense, budgetNameId: 2, amount: '500.05' }
  // A salary must say whose it is.
  expect((await owner.post(`${path}/payment/add`, { payment })).status).toBe(422)
  // Its name typed as a new item's is still the salary.
  const named = { ...payment, budgetNameId: 'new', budgetName: ' зарплата ' }
  expect((await owner.post(`${path}/payment/add`, { payment: named })).status).toBe(422)
  // The same payment with a person passes, which shows that the missing worker was the reason for
  // the refusals.
  const paid = { payment: { ...payment, worker: 2 } }
  expect((await owner.post(`${path}/payment/add`, paid)).status).toBe(200)

  // The safe began with 60000, so 500.05 was taken once and the refused attempts took nothing.
  expect(held(safe)).toBe(59499.95)
  const after = await salaryOf()
  // Compared to two places, because subtracting fractions here may leave a tiny remainder.
  expect(after.salaryBalance).toBeCloseTo(before.salaryBalance - 500.05, 2)
  expect(after.salaryHistory[0]).toMatchObject({ amount: -500.05, withdrawFrom: 'Сейф' })
  const [row] = (await owner.post(`${path}/payment`, page)).body
  expect(row).toMatchObject({ from: 'Сейф', where: 'Зарплата', amount: -500.05, isDeleted: false })

  // The row goes back just as the history gave it. A second deletion is refused, otherwise the
  // money would return twice.
  expect((await owner.post(`${path}/payment/delete`, row)).status).toBe(200)
  expect((await owner.post(`${path}/payment/delete`, row)).status).toBe(422)
  expect(held(safe)).toBe(60000)
  // The person's balance and history are as they were before the payment.
  expect(await salaryOf()).toEqual(before)
  // The budget's history keeps the row and only marks it as deleted.
  expect((await owner.post(`${path}/payment`, page)).body[0]).toEqual({ ...row, isDeleted: true })
})

test('an item is made by its first payment, and by no refused one', async () => {
  const owner = await sandbox.signIn('owner')
  const itemsOf = async () =>
    (await owner.get(path)).body.getBudgetName.income.map(
      (item: { budget_name: string }) => item.budget_name,
    )
  const known = await itemsOf()
  // Id 0 with an unknown name asks for a new item.
  const payment = { ...expense, type: 'inc', budgetNameId: 0, budgetName: 'Аренда веранды' }
  const book = async (amount: number) =>
    (await owner.post(`${path}/payment/add`, { payment: { ...payment, amount } })).status
  // The amount is refused before the item is made, so the list of names stays as it was.
  expect(await book(0)).toBe(422)
  expect(await itemsOf()).toEqual(known)
  // The second payment finds the item by its name, which is why the name appears once below.
  expect([await book(100), await book(50)]).toEqual([200, 200])
  expect(await itemsOf()).toEqual([...known, 'Аренда веранды'])
  // 60000 + 100 + 50. This relies on the first test having put its salary back.
  expect(held(safe)).toBe(60150)
})

test('stock folders are offered the expense items that their cafe has added', async () => {
  const owner = await sandbox.signIn('owner')
  const payment = { ...expense, budgetNameId: 0, budgetName: 'Посуда', amount: 10 }
  expect((await owner.post(`${path}/payment/add`, { payment })).status).toBe(200)
  const offered = async (cafeId: number) =>
    (await owner.get(`/api/cafe/${cafeId}/stock`)).body.budget.map(
      (item: { budgetName: string }) => item.budgetName,
    )
  // The item belongs to the cafe that made it: cafe 1 offers it and cafe 2 does not.
  expect(await offered(1)).toContain('Посуда')
  expect(await offered(2)).not.toContain('Посуда')
})

test('money moves between two accounts that can give and take it', async () => {
  const owner = await sandbox.signIn('owner')
  const before = [held(cash), held(bank)]
  const move = async (fromFinanceId: unknown, toFinanceId: unknown, amount: unknown) =>
    (await owner.post(`${path}/transfer/add`, { fromFinanceId, toFinanceId, amount })).status
  // Refused in turn: nothing filled in, an account to itself, account 6 as the receiver, a zero
  // amount, and a million.
  expect([
    await move(null, null, null),
    await move(cash, cash, 10),
    await move(cash, 6, 10),
    await move(cash, bank, 0),
    await move(cash, bank, 1_000_000),
  ]).toEqual([422, 422, 422, 422, 422])
  // None of the five moved anything, not even on one side.
  expect([held(cash), held(bank)]).toEqual(before)
  // Form fields may arrive as text and with a decimal comma: '573,5' is 573.5.
  expect(await move(cash, '2', '573,5')).toBe(200)
  expect([held(cash), held(bank)]).toEqual([before[0]! - 573.5, before[1]! + 573.5])
  // Part of an account's name in small letters is enough to find the transfer. Exactly one row is
  // expected, so the refused ones left no trace under this name.
  const { body } = await owner.post(`${path}/transfer`, { ...page, query: 'эквайр' })
  expect(body).toMatchObject([
    { from: 'Касса', to: 'Эквайринг', amount: 573.5, who: 'Орлова М. С.' },
  ])
})

test('a waiter neither sees nor touches the money', async () => {
  const waiter = await sandbox.signIn('waiter')
  // Two requests read and two write, so the rights are checked on both kinds. The payment and the
  // transfer are filled in, which leaves the waiter's rights as the reason for 401 instead of 422.
  const statuses = [
    await waiter.get(path),
    await waiter.post(`${path}/payment`, page),
    await waiter.post(`${path}/payment/add`, {
      payment: { ...expense, budgetNameId: 4, amount: 1 },
    }),
    await waiter.post(`${path}/transfer/add`, { fromFinanceId: 1, toFinanceId: 2, amount: 1 }),
  ].map(({ status }) => status)
  expect(statuses).toEqual([401, 401, 401, 401])
})
