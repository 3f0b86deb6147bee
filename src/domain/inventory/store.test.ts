/*
 * Runs the inventory store against a small server made of a stubbed `fetch`: a POST replaces
 * `lines` as a whole, and any other call answers with what `lines` and `state` hold at that
 * moment. Tests act as colleagues by changing these two behind the store's back, which it notices
 * only when it reads again. Faked timers bring on the look that the store takes some seconds after
 * a save.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { unsavedOf, withAmount } from './counting'
import { useInventoryStore } from './store'

/** The server's inventory, with what others save into it. */
let lines: { id: number; amount: number; invAmount: number | null }[]
let state: { dateEnd: string | null; statusCafe: string }
const sent = vi.fn<(body: { finish: boolean; invDetail: typeof lines }) => void>()

vi.stubGlobal('fetch', async (_url: string, { method, body }: RequestInit) => {
  if (method === 'POST') {
    const record = JSON.parse(String(body))
    lines = record.invDetail
    if (record.finish) state.dateEnd = '2027-03-05 10:00:00'
    // Called when the lines are stored but the answer is still out, so a one-time implementation
    // can type or save at exactly that moment.
    sent(record)
    return new Response('{}')
  }
  const { dateEnd, statusCafe } = state
  const inventory = [{ id: 5, invName: 'Бар', dateEnd, invDetail: lines }]
  return new Response(JSON.stringify({ inventory, statusCafe, statusInv: 'opened' }))
})

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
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

const amounts = () => lines.map(({ invAmount }) => invAmount)

test('a save leaves alone what a second counter has saved, and takes along what is typed meanwhile', async () => {
  const { store, count } = await counting()
  count(0, '9')
  lines[1]!.invAmount = 19
  // The 8 still has null as `over`, but it inherits 9 as `sent`. When the server shows 9, that is
  // no news, and the next round sends 8 without asking.
  sent.mockImplementationOnce(() => count(0, '8'))
  expect(await store.inventorySave(1, 5)).toBeUndefined()
  expect(sent).toHaveBeenCalledWith(expect.objectContaining({ finish: false }))
  expect(amounts()).toEqual([8, 19])
})

test('a count that a colleague’s save has undone at the same moment is saved again', async () => {
  const { store, count } = await counting()
  count(0, '9')
  // He had read the lines before this save, and his request comes in after it.
  sent.mockImplementationOnce(() => {
    // The save reads again, finds its 9 still unsaved and goes round once more, this time with the
    // colleague's 19 in its lines.
    lines = lines.map((line) => ({ ...line, invAmount: line.id === 2 ? 19 : null }))
  })
  expect(await store.inventorySave(1, 5)).toBeUndefined()
  expect(amounts()).toEqual([9, 19])
})

describe('a colleague’s save that comes in after this one, with the lines as they were', () => {
  it('has a first count saved again', async () => {
    const { store, count } = await counting()
    count(0, '9')
    expect(await store.inventorySave(1, 5)).toBeUndefined()
    lines = lines.map((line) => ({ ...line, invAmount: line.id === 2 ? 19 : null }))
    // What is half typed by then stays here.
    count(1, '1')
    // The look after 3 seconds finds null where 9 was saved. As 9 equals its `sent`, it goes out
    // again; the 1 was never sent, so 19 stays.
    await vi.advanceTimersByTimeAsync(3000)
    expect(amounts()).toEqual([9, 19])
  })

  it('has a corrected one named, and the next save puts it right', async () => {
    lines[0]!.invAmount = 5
    const { store, count } = await counting()
    count(0, '7')
    expect(await store.inventorySave(1, 5)).toBeUndefined()
    lines[0]!.invAmount = 5
    await vi.advanceTimersByTimeAsync(10_000)
    // Nothing was sent by itself: 5 is what stood there before the 7, so `followed` clears `over`,
    // 5 becomes news and the user has to choose.
    expect(amounts()).toEqual([5, null])
    const told = useDeviceStore().notifications.map(({ text }) => text)
    expect(told).toEqual([expect.stringContaining('у вас 7, сохранено 5')])
    // Being told has set `over` to 5, so the 5 is no clash any more and this save isn't held up.
    expect(await store.inventorySave(1, 5)).toBeUndefined()
    expect(amounts()).toEqual([7, null])
    // It may happen once more.
    useDeviceStore().notifications = []
    // The server has shown the 7 in between, which cleared `isTold`; otherwise the second loss
    // would pass without a notice.
    lines[0]!.invAmount = 5
    await vi.advanceTimersByTimeAsync(10_000)
    expect(useDeviceStore().notifications).toHaveLength(1)
  })

  it('is looked for, and another cafe that has opened meanwhile keeps its list', async () => {
    const { store, count } = await counting()
    count(0, '9')
    await store.inventorySave(1, 5)
    const answer = fetch
    vi.stubGlobal('fetch', (...call: Parameters<typeof fetch>) => {
      // The list changes while the request is under way. `keepSaved` compares it with the one it
      // held before asking, and drops the answer.
      store.inventory = []
      return answer(...call)
    })
    await vi.advanceTimersByTimeAsync(3000)
    vi.stubGlobal('fetch', answer)
    expect(store.inventory).toEqual([])
  })
})

test('of two different counts the user’s own is sent once he has been told', async () => {
  const { store, count } = await counting()
  count(0, '5')
  lines[0]!.invAmount = 77
  // The first save sends nothing and only notes 77 as `over`. With that the second finds no clash
  // and sends the 5.
  expect(await store.inventorySave(1, 5)).toBe('countedElsewhere')
  expect(sent).not.toHaveBeenCalled()
  expect(await store.inventorySave(1, 5)).toBeUndefined()
  expect(amounts()).toEqual([5, null])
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
  expect(await store.inventoryCheck(1, 5)).toBe(reason)
  expect(sent).not.toHaveBeenCalled()
  // What came too late is still to be told.
  expect(unsavedOf(store.countsOf(1, 5))).toMatchObject({ 1: { invAmount: 9 } })
})

describe('a 0 at the server', () => {
  const read = async (...counted: (number | null)[]) => {
    lines = counted.map((invAmount, index) => ({ id: index + 1, amount: 10, invAmount }))
    const store = useInventoryStore()
    await store.get(1)
    return store.find(5)!.invDetail.map(({ invAmount }) => invAmount)
  }

  it('is no count where it stands for what nobody has counted', async () => {
    expect(await read(0, 0)).toEqual([null, null])
    expect(await read(0, 7)).toEqual([null, 7])
    const { store, count } = await counting()
    expect(await store.inventoryCheck(1, 5)).toBe('errorSave')
    // Typed here it is one, and stays one.
    count(0, '0')
    // The typed 0 makes the server's 0 for that line a count as well, so reading again marks it as
    // saved and the check has nothing to send.
    expect(await store.inventoryCheck(1, 5)).toBeUndefined()
    expect(await store.inventoryEnd(1, 5, store.countedLines(1, 5), {})).toBeUndefined()
    expect(amounts()).toEqual([0, 7])
    // An ended inventory has no uncounted lines.
    expect(await read(0, 7)).toEqual([0, 7])
  })

  it('is a count beside a null, and for good once a new inventory has shown nulls alone', async () => {
    expect(await read(0, null)).toEqual([0, null])
    await read(null, null)
    expect(await read(0, 0)).toEqual([0, 0])
  })
})

test('only what was seen and chosen is booked', async () => {
  const { store, count } = await counting()
  count(0, '9')
  count(1, '20')
  lines[0]!.amount = 7
  expect(await store.inventoryCheck(1, 5)).toBeUndefined()
  expect(amounts()).toEqual([9, 20])
  const seen = store.countedLines(1, 5)

  lines[0]!.amount = 8
  // `seen` holds 7 for the books and the server now says 8, so the lines differ although the
  // counts don't, and the chosen 6 isn't booked.
  expect(await store.inventoryEnd(1, 5, seen, { 1: 6 })).toBe('booksMoved')
  expect(amounts()).toEqual([9, 20])
  expect(await store.inventoryEnd(1, 5, store.countedLines(1, 5), { 1: 7 })).toBeUndefined()
  expect(amounts()).toEqual([7, 20])
  // Both counts had been shown by the server, and an ended inventory keeps only unsaved ones.
  expect(store.countsOf(1, 5)).toEqual({})
})

test('windows side by side keep what each has counted', async () => {
  const { store, count } = await counting()
  count(0, '9')
  // The other window has typed before it could hear of this one.
  const newValue = JSON.stringify({ invAmount: 18, books: 20 })
  window.dispatchEvent(new StorageEvent('storage', { key: 'count/1/5/2', newValue }))
  expect(store.countsOf(1, 5)).toMatchObject({ 1: { invAmount: 9 }, 2: { invAmount: 18 } })
  // The listener takes the other window's count into memory without storing it, so the test writes
  // the entry as that window would have. The 9 was stored when it was typed.
  localStorage.setItem('count/1/5/2', newValue)
  // A new Pinia builds the store afresh, with nothing but the stored entries to start from.
  setActivePinia(createPinia())
  expect(useInventoryStore().countsOf(1, 5)).toEqual(store.countsOf(1, 5))
})
