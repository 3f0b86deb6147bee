// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { accountsOf, balanceOf } from '../accounts.ts'
import { openFloor, resetFloor } from './floor/testFloor.ts'
import { stockPositions } from './floor/goods.ts'

let floor: Awaited<ReturnType<typeof openFloor>>
// One server serves all tests, while the data is built anew before each, so the starting amounts
// below hold whatever the order of the tests.
beforeAll(async () => (floor = await openFloor()))
afterAll(() => floor.close())
beforeEach(() => resetFloor())

/**
 * Looked up again at each call, so that a test sees what its last request has changed.
 */
const goods = (id: number) => stockPositions().find((one) => one.id === id)!
const inDepartment = (id: number, departmentId = 3) =>
  goods(id).remains.find((one) => one.departmentId === departmentId)?.amount
/**
 * The account that balanceId 3 of the supply below draws on; it starts at 60000.
 */
const safe = () => balanceOf(accountsOf(1)[2]!)
const journal = async (days: object = { dateFrom: '2000-01-01', dateTo: '2100-01-01' }) =>
  (await floor.post('stock/receipt', days)).body.history

const mug = 219
/**
 * 3 packagings of 12 bring 36 pieces and cost 3 × 1380.5 = 4141.5; one piece costs 1380.5 / 12,
 * about 115.0417. Numbers come partly as text, and both forms must be read.
 */
const line = { stockId: mug, amount: '3', packaging: 12, price: '1380.5' }
const supply = {
  legalEntityId: 1,
  departmentId: 3,
  receiptDate: '2026-05-20 08:00:00',
  suppliersId: 1,
  balanceId: 3,
  data: [line],
}

test('a supply brings goods, price and payment; changed or removed it takes them back', async () => {
  const before = [inDepartment(mug), goods(mug).costPrice, safe()]
  const { status } = await floor.post('stock/supply/add', supply)
  expect(status).toBe(200)
  const state = () => [inDepartment(mug), goods(mug).costPrice.toFixed(4), safe()]
  expect(state()).toEqual([14 + 36, '115.0417', 60000 - 4141.5])

  const [{ id, sum, from, to }] = await journal()
  expect([sum, from, to]).toEqual([4141.5, 'Чайный склад', 'Бар'])
  // One packaging instead of three leaves 12 of the 36 pieces. With balanceId 0 no account pays,
  // so the whole 4141.5 returns.
  const change = { supplyId: id, balanceId: 0, data: [{ ...line, amount: 1 }] }
  await floor.post('stock/supply/update', change)
  expect(state()).toEqual([14 + 12, '115.0417', 60000])

  await floor.post('stock/supply/delete', { supplyId: id })
  expect([inDepartment(mug), goods(mug).costPrice, safe()]).toEqual(before)
  // The ten documents that the demonstration brings are left.
  expect(await journal()).toHaveLength(10)
})

test('an older supply leaves the price of a later one', async () => {
  await floor.post('stock/supply/add', supply)
  // At 12 for a packaging of 12 a piece would cost 1, but the supply of 20 May is the later one
  // and keeps its price.
  const older = { ...supply, receiptDate: '2026-05-01 08:00:00', data: [{ ...line, price: 12 }] }
  await floor.post('stock/supply/add', older)
  expect(goods(mug).costPrice.toFixed(4)).toBe('115.0417')
})

test('a displacement takes what is there; a write-off may take more once it is confirmed', async () => {
  const moving = { departmentFrom: 3, departmentTo: 1, data: [{ stockId: mug, amount: 15 }] }
  // 15 are asked for and 14 are there. The refusal moves nothing: the 4 of the next request leave
  // 10.
  expect((await floor.post('stock/moving/add', moving)).status).toBe(422)
  await floor.post('stock/moving/add', { ...moving, data: [{ stockId: mug, amount: 4 }] })
  expect([inDepartment(mug), inDepartment(mug, 1)]).toEqual([10, 4])

  // Twice the same goods ask for the sum of both.
  const data = [6, 6.5].map((amount) => ({ stockId: mug, amount: String(amount) }))
  // Either line alone would fit into the 10 that are left; together they ask for 12.5. The check
  // only reports this, and adding the write-off brings the amount to 10 − 12.5 = −2.5.
  const writeOff = { date: '2026-05-20 08:00', departmentFrom: 3, data }
  const { body } = await floor.post('stock/writeoff/check', writeOff)
  expect(body.status).toBe('not_enough')
  expect(body.items).toMatchObject([{ stockId: mug, stockAmount: 10, requestAmount: 12.5 }])
  await floor.post('stock/writeoff/add', writeOff)
  expect(inDepartment(mug)).toBe(-2.5)
})

test('incomplete documents are refused whole, and so is who has no right', async () => {
  const refused = [
    ['supply/add', { ...supply, data: [] }],
    ['supply/add', { ...supply, data: [line, { ...line, packaging: null }] }],
    ['posting/add', { ...supply, data: [{ stockId: mug, amount: 0 }] }],
    ['writeoff/add', { date: '2026-05-20 08:00', departmentFrom: 3, data: [] }],
  ] as const
  for (const [path, body] of refused) {
    expect((await floor.post(`stock/${path}`, body)).message).toBe('Не все поля заполнены')
  }
  // The second case has one complete line beside the incomplete one, and not even that one was
  // booked.
  expect(inDepartment(mug)).toBe(14)
  expect((await floor.post('stock/supply/add', supply, 4)).status).toBe(401)
})

test('a bare day is the moment at which it begins', async () => {
  await floor.post('stock/supply/add', { ...supply, receiptDate: '2026-05-30 00:30:00' })
  // The supply arrives at 00:30 on 30 May. An end of 30 May means its midnight, before the supply;
  // an end of 31 May takes it in.
  const upTo = async (dateTo: string) => (await journal({ dateFrom: '2026-05-30', dateTo })).length
  expect([await upTo('2026-05-30'), await upTo('2026-05-31')]).toEqual([0, 1])
})
