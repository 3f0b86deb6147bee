/*
 * Lets `createNewInventory` run against a stubbed `fetch` whose create call leaves the client
 * without a usable record. The inventory then has to be found by reading the list again, and the
 * id tells which one was taken.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createNewInventory } from './service'

const goods = [
  { stockName: 'Улун', stockFolderId: 2, departmentAmount: [{ departmentId: 1 }] },
  { stockName: 'Хлеб', stockFolderId: 3, departmentAmount: [{ departmentId: 1 }] },
]

afterEach(() => vi.useRealTimers())

test.each([
  ['is there over the chosen folders', 'Улун', true],
  ['is there over other folders, begun by a colleague', 'Хлеб', false],
])('after a lost answer, an inventory that %s', async (_, counted, isTaken) => {
  vi.useFakeTimers()
  // Inventory 1 already bears the wanted name and goods, so name and lines alone would match it in
  // both cases.
  const inventory: object[] = [{ id: 1, invName: 'Март', invDetail: [{ name: 'Улун' }] }]
  vi.stubGlobal('fetch', async (url: string) => {
    if (!url.endsWith('/create')) return Response.json({ inventory, stockPosition: goods })
    inventory.unshift({ id: 2, invName: 'Март', invDetail: [{ name: counted }] })
    throw new TypeError('Failed to fetch')
  })
  // Caught at once, so that a failure while the clock is moved on isn't an unhandled rejection.
  const begun = createNewInventory(1, {
    departmentId: 1,
    invName: 'Март',
    stockFolder: [{ id: 2 }],
  }).catch(() => undefined)
  await vi.advanceTimersByTimeAsync(30_000)
  expect((await begun)?.id).toBe(isTaken ? 2 : undefined)
})

test.each(['OK', '{}'])(
  'the one that has begun is found when the server only says %s',
  async (said) => {
    const inventory = [{ id: 1, invName: 'Март' }]
    vi.stubGlobal('fetch', async (url: string) => {
      if (!url.endsWith('/create')) return Response.json({ inventory, stockPosition: [] })
      // Put last on purpose: the highest id decides, not the place in the list.
      inventory.push({ id: 2, invName: 'Март' })
      return new Response(said)
    })
    const start = { departmentId: 1, invName: 'Март', stockFolder: [] }
    expect((await createNewInventory(1, start))?.id).toBe(2)
  },
)
