import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { withAmount } from './counting'
import { useInventoryStore } from './store'

/** The server's inventory, with what others save into it. */
let lines: { id: number; amount: number; invAmount: number | null }[]
let state: { dateEnd: string | null; statusCafe: string }
const sent = vi.fn<(body: never) => void>()

vi.stubGlobal('fetch', async (_url: string, { method, body }: RequestInit) => {
  if (method === 'POST') {
    sent(JSON.parse(String(body)) as never)
    return new Response('{}')
  }
  const { dateEnd, statusCafe } = state
  const inventory = [{ id: 5, invName: 'Бар', dateEnd, invDetail: lines }]
  return new Response(JSON.stringify({ inventory, statusCafe, statusInv: 'opened' }))
})

beforeEach(() => {
  sent.mockClear()
  state = { dateEnd: null, statusCafe: 'closed' }
  lines = [
    { id: 1, amount: 10, invAmount: null },
    { id: 2, amount: 20, invAmount: null },
  ]
})

async function counting() {
  const store = useInventoryStore()
  await store.get(1)
  const count = (index: number, typed: string) =>
    store.setCounts(1, 5, withAmount(store.countsOf(1, 5), store.find(5)!.invDetail[index]!, typed))
  return { store, count }
}

test('a save leaves alone what a second counter has saved, and keeps what is typed meanwhile', async () => {
  const { store, count } = await counting()
  count(0, '9')
  lines[1]!.invAmount = 19
  sent.mockImplementationOnce(() => count(0, '8'))
  expect(await store.inventoryEnd(1, 5, false)).toBeUndefined()
  expect(sent).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      finish: false,
      invDetail: [
        expect.objectContaining({ id: 1, invAmount: 9 }),
        expect.objectContaining({ id: 2, invAmount: 19 }),
      ],
    }),
  )
  expect(store.countsOf(1, 5)).toEqual({ 1: { invAmount: 8 } })
})

test.each([
  ['a line is missing', () => {}, 'errorSave'],
  [
    'the cafe sells',
    () => ((lines[1]!.invAmount = 0), (state.statusCafe = 'opened')),
    'cafeOpened',
  ],
  ['somebody else has ended it', () => (state.dateEnd = '2027-03-05 10:00:00'), 'ended'],
])('nothing is sent when %s', async (_name, happen, reason) => {
  const { store, count } = await counting()
  count(0, '9')
  happen()
  expect(await store.inventoryEnd(1, 5, true)).toBe(reason)
  expect(sent).not.toHaveBeenCalled()
  expect(Object.keys(store.countsOf(1, 5))).toHaveLength(reason === 'ended' ? 0 : 1)
})

test('windows side by side keep what each has counted', async () => {
  const { store, count } = await counting()
  count(0, '9')
  // The other window has typed before it could hear of this one.
  const newValue = JSON.stringify({ invAmount: 18 })
  window.dispatchEvent(new StorageEvent('storage', { key: 'count/1/5/2', newValue }))
  expect(store.countsOf(1, 5)).toEqual({ 1: { invAmount: 9 }, 2: { invAmount: 18 } })
  localStorage.setItem('count/1/5/2', newValue)
  setActivePinia(createPinia())
  expect(useInventoryStore().countsOf(1, 5)).toEqual(store.countsOf(1, 5))
})
