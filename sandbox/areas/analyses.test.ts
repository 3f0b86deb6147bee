// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setClock } from '../state.ts'
import { startSandbox } from '../testing.ts'

/* eslint-disable @typescript-eslint/no-explicit-any -- answers are plain data */

let sandbox: Awaited<ReturnType<typeof startSandbox>>
/**
 * until() puts a new session here, and post and get read the variable at each call, so they go on
 * with the newest one.
 */
let owner: Awaited<ReturnType<typeof sandbox.signIn>>
beforeAll(async () => {
  // A fresh cafe, five hours ahead of UTC, where it is the last evening of January.
  sandbox = await startSandbox(Date.UTC(2027, 0, 31, 13))
  // Needs the sandbox to be running, hence the order within this hook.
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

/** Time goes on, and sign-ins run out. */
async function until(time: number) {
  // The clock moves first, so that the new sign-in counts from the new time.
  setClock(time)
  owner = await sandbox.signIn('owner')
}

/**
 * Fails at once with the path in the message when an answer isn't 200, so a broken step isn't
 * taken for a wrong sum later.
 */
async function post(path: string, body: object = {}): Promise<any> {
  const answer = await owner.post(`/api/cafe/2/${path}`, body)
  expect(answer, path).toMatchObject({ status: 200 })
  return answer.body
}
const get = async (path: string): Promise<any> => (await owner.get(`/api/cafe/2/${path}`)).body

const [assam, sencha, darjeeling, oolong, puer] = [137, 138, 139, 140, 141]

/**
 * Takes one guest through the whole sale at table 20: seated, served, billed and paid into account
 * 6. The caller works out value by hand from the prices.
 */
async function sell(clientId: number, lines: [menuId: number, quantity: number][], value: number) {
  const { customers } = await post('terminal/customer/add', { tileId: 20, clientId })
  // Lines are ordered for a guest by uid, which exists only once the guest is seated.
  const { uid: customerUid } = customers.find((one: any) => one.clientId === clientId)
  for (const [menuId, quantity] of lines) {
    await post('terminal/menu/add', { tileId: 20, customerUid, menuId, quantity })
  }
  // One guest is seated per call, so the first receipt is the one to pay.
  const { receipts } = await post('terminal/prepay/tile', { tileId: 20 })
  const precheckReceipt = { receiptId: receipts[0].id, accounts: [{ id: 6, value }] }
  await post('terminal/pay/receipt/start', { precheckReceipt })
}

test('all three analyses and the shift list say what was sold', async () => {
  const campaign = { name: 'Флаеры', date_start: '2027-01-10', duration: 2, budget: 15000 }
  const { id: conversionId } = await post('analysis/conversion/created', campaign)
  // A new campaign must also be offered on the page of clients.
  expect((await get('client')).cohort).toEqual([{ id: conversionId, name: 'Флаеры' }])
  const add = async (firstName: string, rest = {}) =>
    (await post('client/add', { firstName, ...rest })).insertData.id
  const [anna, boris, vera] = [
    await add('Анна', { conversionId }),
    await add('Борис', { conversionId }),
    await add('Вера'),
  ]

  await post('shift/cafe/open')
  // Three at 420 and one at 180 make 1440.
  await sell(anna, [[puer!, 3], [assam!, 1]], 1440) // prettier-ignore
  await sell(boris, [[oolong!, 1]], 360)
  // After the cafe's midnight, but still in January's last shift.
  await until(Date.UTC(2027, 0, 31, 20))
  // By the cafe's clock it is one in the morning of 1 February.
  await sell(anna, [[sencha!, 1]], 240)
  // The id is read while the shift is open: closing needs it, and the shift list is compared with
  // it below.
  const { shift } = await get('terminal')
  await post('shift/cafe/close', { id: shift.shiftCafe.id })
  await until(Date.UTC(2027, 1, 2, 8))
  await post('shift/cafe/open')
  await sell(anna, [[darjeeling!, 1]], 300)
  await sell(vera, [[assam!, 2]], 360)

  // The whole is 2700, so puer's 1260 is 46.67 percent. Oolong brings the running share to exactly
  // 80 and is still A. By count, 9 in all, the shares run 33.33, 66.67, 77.78, 88.89 and 100,
  // which gives the second letters.
  const { array } = await get('analysis/abcxyz')
  expect(
    array.map((row: any) => [
      row.id,
      row.count,
      row.payed_sum,
      row.revenue_share,
      row.revenue_share_total,
      row.abc_total + row.abc_amount,
    ]),
  ).toEqual([
    [puer, 3, 1260, 46.67, 46.67, 'AA'],
    [assam, 3, 540, 20, 66.67, 'AA'],
    [oolong, 1, 360, 13.33, 80, 'AA'],
    [darjeeling, 1, 300, 11.11, 91.11, 'BB'],
    [sencha, 1, 240, 8.89, 100, 'CC'],
  ])

  // Boris came two days ago and both others today, so he is in the last third for recency. He and
  // Vera tie on visits and on money with only Anna ahead, which makes both a 2.
  const clients = await get('analysis/rfm')
  expect(
    clients.map((row: any) => [
      row.id,
      row.days_after_last_visit,
      row.number_of_visits,
      row.average_bill_sum,
      row.rfm,
    ]),
  ).toEqual([
    [anna, 0, 3, 1980, '111'],
    [boris, 2, 1, 360, '322'],
    [vera, 0, 1, 360, '122'],
  ])

  // Only Anna and Boris came by the campaign: 1440 + 360 + 240 in January, 300 in February. Vera's
  // 360 is left out.
  const cohortIn = async (from: string, to: string) =>
    (await post('analysis/cohort', { from, to })).cohort_stats[0].cohort
  expect(await cohortIn('', '')).toEqual([
    { date: '01.2027', sum: 2040 },
    { date: '02.2027', sum: 300 },
  ])
  // The sale made after midnight belongs to January's shift and the next shift opened on the 2nd,
  // so the 1st has nothing.
  expect(await cohortIn('2027-02-01', '2027-02-01')).toEqual([{ date: '02.2027', sum: 0 }])

  const shifts = await post('finance/statistics', { from: '2027-01-31', to: '2027-02-03' })
  expect(shifts).toMatchObject([
    { changeClose: null, customerAmount: 2, receiptAverageSum: 330, totalSum: 660 },
    { changeId: shift.shiftCafe.id, customerAmount: 3, receiptAverageSum: 680, totalSum: 2040 },
  ])
  // January's shift was closed on 1 February, yet it is listed by the day it was opened.
  expect(await post('finance/statistics', { from: '2027-02-01', to: '2027-02-03' })).toHaveLength(1)
  const report = await get(`finance/statistics/shift/${shift.shiftCafe.id}/receipts`)
  expect(report.receipts).toMatchObject({ totalReceipts: 3, totalSum: 2040 })
})

test('what brings nearly everything is of the first class, and other cafes stay out of sight', async () => {
  const path = '/api/cafe/2/finance/statistics/shift/431'
  expect((await owner.get(path)).status).toBe(404)
  const waiter = await sandbox.signIn('waiter')
  expect((await waiter.get('/api/cafe/1/finance/statistics/shift/431')).status).toBe(401)
  // Builds on the sales of the test above: 1260 + 42000 is 43260 of 44700, or 96.78 percent. That
  // is past both limits, and the class is A because the row is first.
  await sell(561, [[puer!, 100]], 42_000)
  const [first] = (await get('analysis/abcxyz')).array
  expect(first).toMatchObject({ id: puer, revenue_share: 96.78, abc_total: 'A' })
})
