// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { buildDemonstration } from '../demonstration.ts'
import { db } from '../state.ts'
import { startSandbox } from '../testing.ts'

const path = '/api/cafe/1/stock/inventory'
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let owner: Awaited<ReturnType<typeof sandbox.signIn>>

beforeAll(async () => {
  sandbox = await startSandbox()
})
// The server runs once for all tests here while the data is built anew before each, so a closed
// cafe or a finished count does not leak into the next test.
beforeEach(async () => {
  buildDemonstration(undefined, { hasPast: false })
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

/**
 * Ends the running shifts straight in the state, for all cafes. `??=` leaves a shift that has
 * already ended as it was.
 */
const closeCafe = () => {
  for (const shift of db().cafeShifts) shift.endedAt ??= shift.startedAt
}
/**
 * The list comes with the latest start first, so index 0 is the one a test has just created, if it
 * did.
 */
const newest = async () => (await owner.get(path)).body.inventory[0]

async function remainsOf(id: number) {
  const { body } = await owner.get('/api/cafe/1/stock')
  return body.stockPosition.find((one: { id: number }) => one.id === id).departmentAmount
}

it('ends once, and the books of that department then say what was counted', async () => {
  // Napkins lie in the bar and in the hall.
  const start = { departmentId: 1, invName: 'Зал', stockFolder: [{ id: 6 }, { id: 7 }] }
  // The demonstration has a shift running, and that is checked before the department or the
  // folders are looked at.
  expect((await owner.post(`${path}/create`, start)).status).toBe(409)
  closeCafe()
  const { body: started } = await owner.post(`${path}/create`, start)
  expect(started.invDetail).toMatchObject([{ name: 'Салфетки', amount: 300, invAmount: 0 }])

  const [line] = started.invDetail
  // The count goes out as the text '0', which must be kept apart from a missing count. The spread
  // carries the id by which the update finds the inventory.
  const counted = { ...started, finish: true, invDetail: [{ ...line, invAmount: '0' }] }
  expect((await owner.post(`${path}/update`, counted)).status).toBe(200)
  // The 1200 in department 3 stay, since ending writes to the shelf of the counted department
  // alone.
  expect(await remainsOf(218)).toEqual([
    { departmentId: 3, amount: 1200 },
    { departmentId: 1, amount: 0 },
  ])
  // The difference stays to be read, though the books have followed.
  expect(await newest()).toMatchObject({ finish: true, invDetail: [{ amount: 300, invAmount: 0 }] })
  expect((await owner.post(`${path}/update`, counted)).status).toBe(409)
})

it('refuses an amount that is none', async () => {
  closeCafe()
  const running = await newest()
  const [milk, ...others] = running.invDetail
  // The good amount stands before the bad one on purpose: the 5 must not be stored when the 'x'
  // after it is refused.
  const wrong = {
    ...running,
    invDetail: [
      { ...milk, invAmount: 5 },
      { ...others[0], invAmount: 'x' },
    ],
  }
  expect((await owner.post(`${path}/update`, wrong)).status).toBe(422)
  expect((await newest()).invDetail[0].invAmount).toBe(milk.invAmount)
})

it.each([
  ['is written off by a server that says 0 for it', {}, 0],
  ['stays where it says null for it', { uncounted: 'null' }, 3400],
])('what nobody has counted %s', async (_, habits, left) => {
  closeCafe()
  Object.assign(db().habits, habits)
  // Sends back what the list said. A 0 returns as a real count and empties the shelf, a null
  // returns as no count and leaves the 3400.
  await owner.post(`${path}/update`, { ...(await newest()), finish: true })
  expect((await remainsOf(207))[0]).toMatchObject({ amount: left })
})
