// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { accountsOf, balanceOf } from '../accounts.ts'
import { money } from '../rules.ts'
import { db } from '../state.ts'
import { stockPositions } from './floor/goods.ts'
import { resetFloor, openFloor, setMinutes } from './floor/testFloor.ts'

/* eslint-disable @typescript-eslint/no-explicit-any -- answers are plain data */

let sandbox: Awaited<ReturnType<typeof openFloor>>
beforeAll(async () => (sandbox = await openFloor()))
afterAll(() => sandbox.close())
// One sandbox serves all the tests, so the floor is put back before each: the ids and sums below
// count on its starting data.
beforeEach(resetFloor)

const post = (path: string, body?: object, user?: number) =>
  sandbox.post(`terminal/${path}`, body, user)

/**
 * Listed in the order of accountsOf, which lets the tests compare accounts by index.
 */
const balances = () => accountsOf(1).map((account) => balanceOf(account))
const clientWith = (id: number) => db().clients.find((client) => client.id === id)!
/**
 * Looks at the first stock alone, and gives undefined for an unknown position.
 */
const remains = (id: number) => stockPositions().find((one) => one.id === id)?.remains[0]?.amount
/**
 * Number() also takes sums that come as text, and money() clears the binary remainder from the
 * total, without which toBe could fail on equal amounts.
 */
const sum = (rows: any[], key: string): number =>
  money(rows.reduce((total, row) => total + Number(row[key]), 0))

/**
 * The optional user sends the payment as somebody other than the sandbox's default.
 */
const pay = (precheckReceipt: object, user?: number) =>
  post('pay/receipt/start', { precheckReceipt, billFiscal: null }, user)

test('takes the money, rewards the guests, uses the goods and closes the receipt', async () => {
  // Read before the deposit is paid in, so the comparison further down covers both the deposit and
  // the payment.
  const [till = 0, card = 0, ...others] = balances()
  const chicken = remains(212) ?? 0
  await post('customer/client/deposit', {
    clientId: 505,
    financeId: 2,
    operation: 'replenishment',
    depositAmount: 300,
  })
  Object.assign(clientWith(505), { loyaltyProgramId: 4, bonusBalance: 150 })
  // The receipt is for 1100. Bonuses cover 150, and the other 950 is 600.5 + 49.5 from accounts
  // and 300 from the deposit. Some ids and sums are sent as text on purpose and have to count as
  // numbers.
  const { body } = await pay({
    receiptId: '1256',
    discount: 150,
    discountPayedBonus: 150,
    accounts: [
      { id: 1, value: '600.5' },
      { id: 2, value: 49.5 },
    ],
    depositAccounts: [{ id: 'x', clientId: 505, financeId: 2, value: 300 }],
    loyaltyProgram: { id: 4 },
  })
  expect(body.receipts.some((one: any) => one.id === 1256)).toBe(false)
  expect(body.customers.some((one: any) => one.clientId === 505)).toBe(false)
  // The deposit came to the account when it was paid in.
  expect(balances()).toEqual([till + 600.5, card + 300 + 49.5, ...others])
  // With one visit the average equals the sum. All 150 bonuses are spent, and 47.5 new ones come
  // in, which is 5 percent of the 950 paid.
  expect(clientWith(505)).toMatchObject({
    numberOfVisits: 1,
    averageBillSum: 950,
    loyaltyBillSum: 950,
    bonusBalance: 47.5,
  })
  expect(remains(212)).toBe(chicken - 200)
  const fiscal = { receiptId: 1256, fiscalAnswer: { total: 950 }, fiscalPrinted: true }
  expect((await post('pay/receipt/finish', fiscal)).status).toBe(200)
  // 1253 was closed before this test and has not been through a payment start here.
  expect((await post('pay/receipt/finish', { receiptId: 1253 })).status).toBe(404)
})

test('refuses what does not fit the receipt and leaves everything as it was', async () => {
  // `full` pays the 1100 exactly. `rest` pays 1000 and leaves 100 for a deposit or bonuses, so
  // such a case adds up and is refused for its own reason; sent alone, it misses the sum.
  const full = { receiptId: 1256, accounts: [{ id: 1, value: 1100 }] }
  const rest = { receiptId: 1256, accounts: [{ id: 1, value: 1000 }] }
  const deposit = (clientId: number, financeId: number) => ({
    ...rest,
    depositAccounts: [{ clientId, financeId, value: 100 }],
  })
  // The fourth item, where given, is the user who sends the payment. A discount of -100 with 1200
  // paid would add up, so it is the negative sum that is refused there, while 1100.01 is too much
  // by a single kopeck.
  const cases: [precheck: object, status: number, message: string, user?: number][] = [
    [{ ...full, receiptId: 1253 }, 409, 'Чек уже закрыт'],
    [{ ...full, receiptId: 1249 }, 409, 'Чек уже закрыт'],
    [{ ...full, receiptId: 7 }, 404, 'Чек не найден'],
    [rest, 422, 'Сумма оплаты не равна сумме чека'],
    [{ ...full, accounts: [{ id: 1, value: 1100.01 }] }, 422, 'Сумма оплаты не равна сумме чека'],
    [
      { ...full, discount: -100, accounts: [{ id: 1, value: 1200 }] },
      422,
      'Сумма не может быть меньше нуля',
    ],
    [{ ...full, accounts: [{ id: 3, value: 1100 }] }, 422, 'Счёт не подходит для этого чека'],
    [{ ...full, accounts: [{ id: 4, value: 1100 }] }, 422, 'Счёт не подходит для этого чека'],
    [deposit(505, 1), 422, 'На депозите недостаточно средств'],
    [deposit(501, 1), 422, 'Депозит не гостя этого чека'],
    [{ ...rest, discount: 100, discountPayedBonus: 100 }, 422, 'Недостаточно бонусов'],
    [full, 401, 'Недостаточно прав', 2],
  ]
  // Receipts, sales, clients and movements as one string: a refusal that came after part of the
  // writing would show as a difference.
  const state = () => JSON.stringify([db().receipts, db().sales, db().clients, db().movements])
  const before = state()
  for (const [precheck, status, message, user] of cases) {
    const answer = await pay(precheck, user)
    expect([answer.status, answer.message]).toEqual([status, message])
  }
  expect(state()).toBe(before)
  // The unchanged form still passes, so the refusals came from what the cases altered. A second
  // press must not take the money again.
  expect((await pay(full)).status).toBe(200)
  expect((await pay(full)).message).toBe('Чек уже закрыт')
})

test('statistics agree with receipts, accounts and each other to the last kopeck', async () => {
  // Thirds of 100.01 and a discount that no line can carry evenly.
  Object.assign(
    db().menuPositions.find((one) => one.id === 108)!,
    { price: 33.33 },
  )
  await post('menu/add', { tileId: 12, menuId: 108, quantity: 3 })
  await post('menu/add', { tileId: 12, menuId: 109, quantity: 1 })
  const { body } = await post('prepay/tile', { tileId: 12 })
  // The discounts below are given by the order of these lines: 108 first, then 109.
  const lines = body.sales.filter((line: any) => line.tileId === 12)
  const [{ id: receiptId }] = body.receipts.filter((one: any) => one.tileId === 12)
  // Three at 33.33 make 99.99 and 109 costs 290, so 389.99 less 100.01 leaves 289.98. The discount
  // is split between the lines as 50 and 50.01.
  await pay({
    receiptId,
    discount: 100.01,
    discountComment: 'Друг заведения',
    accounts: [{ id: 1, value: 289.98 }],
    selling: [
      { merged: lines[0].merged, discount: 50, isFiscal: true },
      { merged: lines[1].merged, discount: 50.01, isFiscal: false },
    ],
  })
  // One kopeck off 1100, without saying which line bears it.
  await pay({ receiptId: 1256, discount: 0.01, accounts: [{ id: 2, value: 1099.99 }] })

  const read = async (name: string) => (await sandbox.get(`terminal/statistics/${name}`)).body
  const { receipts, receiptsDeleted } = await read('receipts')
  const sales = await read('sales')
  const { report } = await read('shift')
  const { clients, totalNewClient } = await read('clients')
  const { deposits } = await read('deposits')

  expect(receipts.totalReceipts).toBe(5)
  expect(receiptsDeleted).toMatchObject([
    { receiptId: 1252, payedAmount: 150, comment: 'Гость ушёл' },
  ])
  // The two payments above make 289.98 + 1099.99 = 1389.97; the other 1906 comes from receipts
  // that were on the floor from the start. The next checks reach the same total through the sales
  // and through the accounts.
  expect(receipts.totalSum).toBe(3295.97)
  expect(sales.totalPayedSum).toBe(receipts.totalSum)
  expect(sum(sales.sales, 'payedSum')).toBe(receipts.totalSum)
  expect(sum(report.finance, 'balance')).toBe(receipts.totalSum)
  // Nobody sat at the receipt of tile 12.
  expect(sum(clients, 'payedAmount')).toBe(money(receipts.totalSum - 289.98))
  expect(totalNewClient).toBe(5)
  // Money taken from a deposit to pay a receipt is a withdrawal with the receipt's id; the other
  // operations have an empty one.
  expect(deposits.map((one: any) => [one.operation, one.depositAmount, one.receiptId])).toEqual([
    ['replenishment', 1500, ''],
    ['withdraw', 500, ''],
    ['withdraw', 300, 1251],
  ])
  // Rows come in the order of accountsOf, so the index picks the same account in balances(). What
  // was there at opening, plus takings, plus deposits, has to give the closing balance, and that
  // has to be the live one.
  for (const [index, row] of report.finance.entries()) {
    const { balanceBeforeOpen, balance, depositAmountSum, balanceAfterClose } = row
    expect(money(balanceBeforeOpen + balance + depositAmountSum)).toBe(balanceAfterClose)
    expect(balanceAfterClose).toBe(balances()[index])
  }

  for (const { receiptId: id } of receipts.receipts) {
    const detail = await read(`receipt/${id}`)
    const atPrices = sum(
      detail.sales.map((one: any) => ({ sum: one.priceMenu * one.quantity })),
      'sum',
    )
    const { payedAmount, discountSum, discountPayedBonus, depositAmount } = detail
    // Payment, discount and bonuses together make up the menu prices. For tile 12 that is 289.98 +
    // 100.01 + 0 = 389.99.
    expect(money(payedAmount + discountSum + discountPayedBonus)).toBe(atPrices)
    expect(sum(detail.sales, 'payedSum')).toBe(payedAmount)
    // payedAmount includes what came from a deposit, while the finance rows hold payments to
    // accounts, so the deposit is added to them.
    expect(money(sum(detail.finance, 'payedAmount') + depositAmount)).toBe(payedAmount)
  }
  const own = await read(`receipt/${receiptId}`)
  // 99.99 - 50 and 290 - 50.01: each discount stays on the line it was given for.
  expect(own.sales.map((one: any) => one.payedSum)).toEqual([49.99, 239.99])
  expect(own).toMatchObject({ discountComment: 'Друг заведения', tileName: 'Терраса 4' })
})

test('the cafe closes when nothing is left to pay, and opens as a new shift', async () => {
  const shift = async () => (await sandbox.get('terminal')).body.shift
  const close = () => sandbox.post('shift/cafe/close', { id: 431 })
  expect((await close()).message).toBe('Закройте открытые чеки')
  // Open means neither closed nor deleted. The filter makes its own array before the loop starts,
  // so deleting receipts does not disturb the walk.
  for (const { id } of db().receipts.filter((one) => one.closedAt === null && !one.deletedAt)) {
    await post('prepay/receipt/cancel', { receiptIds: [id] })
    await post('receipt/delete', { receiptId: id, comment: '' })
  }
  // A guest without an order does not hold the shift open, and is gone from the list once it
  // closes.
  await post('customer/add', { tileId: 3 })
  expect((await close()).status).toBe(200)
  expect(await shift()).toMatchObject({
    shiftCafe: { id: 431, status: 'closed', end: expect.stringMatching(/^2026-05-20 /) },
    canCloseShift: false,
  })
  expect((await sandbox.get('terminal')).body.customers).toEqual([])
  // A dish, a guest and a booking being seated: each would start new business in a closed cafe.
  for (const [path, body] of [
    ['terminal/menu/add', { tileId: 3, menuId: 101, quantity: 1 }],
    ['terminal/customer/add', { tileId: 3 }],
    ['terminal/booking/sit', { id: 601, tileId: 7 }],
  ] as const) {
    expect(await sandbox.post(path, body)).toMatchObject({
      status: 409,
      message: 'Заведение закрыто',
    })
  }
  expect((await sandbox.post('shift/cafe/open', { id: 431 })).status).toBe(200)
  // Opening does not revive shift 431 but starts 432; opening it while it is open is a conflict.
  expect(await shift()).toMatchObject({ shiftCafe: { id: 432, status: 'opened', end: '' } })
  expect((await sandbox.post('shift/cafe/open', { id: 432 })).status).toBe(409)
})

test('people open and close their own shifts, the head closes everybody’s', async () => {
  const shiftUsers = async () => (await sandbox.get('terminal')).body.shift.shiftUser
  // A row of shiftUser has an id of its own, which the shift routes expect in place of the user's.
  const idOf = async (userId: number) =>
    (await shiftUsers()).find((one: any) => one.userId === userId).id
  // sort() without a comparison goes by text, which is right here because the ids have one digit.
  expect((await shiftUsers()).map((one: any) => one.userId).sort()).toEqual([2, 3, 5, 6, 7])
  const waiter = { id: await idOf(2) }
  // The last argument is who asks: user 3 may not open the shift of user 2, who may do so himself.
  // Further down user 1 closes it for him.
  expect((await sandbox.post('shift/user/open', waiter, 3)).status).toBe(403)
  expect((await sandbox.post('shift/user/open', waiter, 2)).status).toBe(200)
  await post('menu/add', { tileId: 3, menuId: 101, quantity: 10 }, 2)
  const { body } = await post('prepay/tile', { tileId: 3 })
  const { id: receiptId } = body.receipts.find((one: any) => one.tileId === 3)
  // The ten pieces come to 3200. Three percent of that is 96, which with 1500 for the shift gives
  // the 1596 expected below.
  await pay({ receiptId, accounts: [{ id: 1, value: 3200 }] })
  expect((await sandbox.post('shift/user/close', waiter, 1)).status).toBe(200)
  const { report } = (await sandbox.get('terminal/statistics/shift')).body
  // 1500 for the shift and 3 percent of what he has sold.
  expect(report.employee.find((one: any) => one.userId === 2)).toMatchObject({
    roleName: 'Официант',
    salaryAmountReward: 1596,
  })
})

test('a break counts neither as work nor as the end of it', async () => {
  const manager = async () => {
    const { report } = (await sandbox.get('terminal/statistics/shift')).body
    return report.employee.find((one: any) => one.userId === 3).workedMinutes
  }
  const { shiftUser } = (await sandbox.get('terminal')).body.shift
  const { id } = shiftUser.find((one: any) => one.userId === 3)
  // Taken as the starting point, so the test does not depend on the minutes already worked.
  const before = await manager()
  await sandbox.post('shift/user/close', { id }, 3)
  setMinutes(30)
  await sandbox.post('shift/user/open', { id }, 3)
  // Minutes count from the start of the test, not from the last call. The break lasts until 30,
  // and from there to 50.5 is 20.5 minutes, of which 20 whole ones are counted.
  setMinutes(50.5)
  expect(await manager()).toBe(before + 20)
})
