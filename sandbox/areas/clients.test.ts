// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startSandbox } from '../testing.ts'

/**
 * One sandbox serves all the tests, so what one writes the next one sees. The first uses up cards
 * 501 and 506, and the others keep to 502.
 */
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>
const path = '/api/cafe/1/client'

beforeAll(async () => {
  sandbox = await startSandbox()
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

const client = async (id: number) => (await owner.get(`${path}/${id}`)).body.client

test('the card that stays takes over what hung on the other', async () => {
  // Both cards are read before the merge, because the expected sums need the old numbers and card
  // 501 answers 404 afterwards.
  const [venueCard, appCard] = [await client(501), await client(506)]
  // Swapped ids are refused before anything is changed, so the right request below still finds
  // both cards whole.
  const wrongWay = { crmClientId: 506, mobileClientId: 501 }
  expect((await owner.post(`${path}/merge/crm-to-mobile`, wrongWay)).status).toBe(422)
  const ids = { crmClientId: 501, mobileClientId: 506 }
  expect((await owner.post(`${path}/merge/crm-to-mobile`, ids)).status).toBe(200)
  const merged = await client(506)
  expect(merged).toMatchObject({
    firstName: appCard.firstName,
    bonusBalance: venueCard.bonusBalance + appCard.bonusBalance,
    numberOfVisits: venueCard.numberOfVisits + appCard.numberOfVisits,
    deposit: venueCard.deposit,
  })
  expect((await owner.get(`${path}/501`)).status).toBe(404)
  expect((await owner.get(`${path}/506/coupon`)).body).toHaveLength(2)
  const { merge } = (await owner.get(path)).body
  expect(merge).toMatchObject([{ employee: 'Орлова Марина', card1: 'Воронцова Анна Павловна' }])
})

test('each way of the money has a right of its own', async () => {
  const waiter = await sandbox.signIn('waiter')
  // The waiter's 401 comes from the right that this operation asks for; the owner sends the same
  // change and gets the card back in a list of one.
  const change = { clientId: 502, financeId: 1, depositAmount: 10, operation: 'replenishment' }
  expect((await waiter.post(`${path}/deposit`, change)).status).toBe(401)
  const { body } = await owner.post(`${path}/deposit`, change)
  expect(body[0].deposit).toMatchObject([{ financeId: 1, depositBalance: 10 }])
})

test('a card is saved as it was sent: what it lacks is gone', async () => {
  const stored = { ...(await client(502)), bonusBalance: 139, comment: 'У окна' }
  await owner.post(`${path}/update`, stored)
  expect(await client(502)).toEqual({ ...stored, bonus: 139 })
  // A balance that isn't sent comes out as 0, not as the 139 stored two lines above.
  await owner.post(`${path}/update`, { ...stored, bonusBalance: undefined })
  expect(await client(502)).toEqual({ ...stored, bonus: 0, bonusBalance: 0 })
})
