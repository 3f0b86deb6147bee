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
beforeEach(async () => {
  buildDemonstration(undefined, { hasPast: false })
  owner = await sandbox.signIn('owner')
})
afterAll(() => sandbox.close())

const closeCafe = () => {
  for (const shift of db().cafeShifts) shift.endedAt ??= shift.startedAt
}
const newest = async () => (await owner.get(path)).body.inventory[0]

async function remainsOf(id: number) {
  const { body } = await owner.get('/api/cafe/1/stock')
  return body.stockPosition.find((one: { id: number }) => one.id === id).departmentAmount
}

it('ends once, and the books of that department then say what was counted', async () => {
  // Napkins lie in the bar and in the hall.
  const start = { departmentId: 1, invName: 'Зал', stockFolder: [{ id: 6 }, { id: 7 }] }
  expect((await owner.post(`${path}/create`, start)).status).toBe(409)
  closeCafe()
  const { body: started } = await owner.post(`${path}/create`, start)
  expect(started.invDetail).toMatchObject([{ name: 'Салфетки', amount: 300, invAmount: null }])

  const [line] = started.invDetail
  const counted = { ...started, finish: true, invDetail: [{ ...line, invAmount: '0' }] }
  expect((await owner.post(`${path}/update`, counted)).status).toBe(200)
  expect(await remainsOf(218)).toEqual([
    { departmentId: 3, amount: 1200 },
    { departmentId: 1, amount: 0 },
  ])
  // The difference stays to be read, though the books have followed.
  expect(await newest()).toMatchObject({ finish: true, invDetail: [{ amount: 300, invAmount: 0 }] })
  expect((await owner.post(`${path}/update`, counted)).status).toBe(409)
})

it('keeps the remains of what was not counted, and refuses an amount that is none', async () => {
  closeCafe()
  const running = await newest()
  const before = await remainsOf(207)
  const [milk, ...others] = running.invDetail
  const wrong = {
    ...running,
    invDetail: [
      { ...milk, invAmount: 5 },
      { ...others[0], invAmount: 'x' },
    ],
  }
  expect((await owner.post(`${path}/update`, wrong)).status).toBe(422)
  expect((await newest()).invDetail[0].invAmount).toBe(milk.invAmount)
  await owner.post(`${path}/update`, { ...running, finish: true })
  expect(await remainsOf(207)).toEqual(before)
})
