// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { db } from '../../state.ts'
import { openFloor, resetFloor } from './testFloor.ts'

let sandbox: Awaited<ReturnType<typeof openFloor>>
beforeAll(async () => {
  // One sandbox serves the whole file, so what a test changes stays for the steps after it.
  sandbox = await openFloor()
  resetFloor()
})
afterAll(() => sandbox.close())

test('a discount by hand needs a right, that of a program none; to close without pay is another', async () => {
  const barman = 5
  const take = async (discount: number, given: object) => {
    // The payment covers what the discount leaves, so the two always add up to 1100.
    const accounts = [{ id: 1, value: 1100 - discount }]
    const precheckReceipt = { receiptId: 1256, discount, accounts, ...given }
    const path = 'terminal/pay/receipt/start'
    return (await sandbox.post(path, { precheckReceipt }, barman)).status
  }
  expect(await take(1100, { discountReceipt: 1100 })).toBe(403)
  // The right is pushed onto the barman's job halfway through. The first 403 has to be asked for
  // before this, and the later steps show what the right does and doesn't open.
  const closing = db().permissions.find(({ slug }) => slug.endsWith('_close_without_pay'))!
  db()
    .jobs.find((job) => job.userId === barman)!
    .permissions.push(closing)
  expect(await take(100, { discountReceipt: 100 })).toBe(403)
  expect(await take(100, { discountLoyalty: 100 })).toBe(200)
  const { body } = await sandbox.post('terminal/prepay/tile', { tileId: 4 })
  const { id: receiptId } = body.receipts.find((one: { tileId: number }) => one.tileId === 4)
  // Spread last in take, these replace its receipt 1256 and its payment, which would otherwise be
  // 1100 - 360 = 740.
  const all = { receiptId, discountReceipt: 360, accounts: [] }
  expect(await take(360, all)).toBe(200)
})
