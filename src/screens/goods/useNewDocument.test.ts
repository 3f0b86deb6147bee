/*
 * Plays visits to a wizard built on `useNewDocument`, with a real router and real stores, while
 * windows, the right to edit and the sending are mocked. `openWindow` says in which window the
 * next visit happens, `open` mounts the wizard there, and `press` is its last button. What one
 * visit enters outlives it on the device, so a second `open` within a test shows what is taken up
 * again. `beforeEach` empties that storage and sets the mocks back, which keeps the tests apart.
 */
import { mount } from '@vue/test-utils'
import { computed, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { DoneBefore } from '@/core/once'
import { followTrail } from '@/core/router/trail'
import { goodsLine, makeSupplyPosition } from '@/domain/goods/records'
import { placeOf, takeUp } from '@/domain/goods/places'
import { useGoodsStore } from '@/domain/goods/store'
import { makeStockPosition } from '@/domain/stock/records'
import { useNewDocument } from './useNewDocument'

/**
 * `vi.mock` factories run before the module's own constants exist, so the state they read has to
 * be hoisted as well.
 */
const may = vi.hoisted(() => ({ edit: true }))
vi.mock('@/core/router/router', () => ({
  canOpen: (name: string) => may.edit || name !== 'supply-edit',
}))

/** The window in which the test is, and all that are open. */
const windows = vi.hoisted(() => ({ here: 'a', open: new Set<string>() }))
vi.mock('@/core/windows', () => ({
  // A getter, because tests change windows midway; a plain value would stay at `a`.
  get thisWindow() {
    return windows.here
  },
  isWindowOpen: async (window: string) => windows.open.has(window),
  // Takes over at once, without waiting for the other window to end.
  whenEnded: async (_window: string, _isAtWork: unknown, take: () => void) => take(),
}))
/** A reload is a new window, too. */
function openWindow(name: string, ...others: string[]) {
  // Windows that are not named here count as closed: after `openWindow('b', 'a')` both are open,
  // after `openWindow('c')` only `c` is.
  windows.here = name
  windows.open = new Set([name, ...others])
}

const page = { render: () => null }
/**
 * The journal's loader, shared by all routers here, so that a test can make one load fail.
 */
const journal = vi.fn()
const send = vi.fn<(cafeId: number, document: object) => Promise<unknown>>()

async function client() {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', component: page },
      { path: '/moving', name: 'moving', component: journal },
      { path: '/supply/:supplyId', name: 'supply-detail', component: page },
      { path: '/supply/edit/:supplyId', name: 'supply-edit', component: page },
    ],
  })
  followTrail(router)
  await router.push('/')
  return router
}

/** Opens the wizard as a visit to its page does: over goods that are read anew. */
async function open(stockIds: number[], own = 'a', date?: string) {
  // With real timers running, this moves only the clock that `Date` reads. The `Z` makes the text
  // UTC, as documents are dated.
  if (date) vi.setSystemTime(`${date}Z`)
  const router = await client()
  // Has to come before the mount: `useNewDocument` reads the kept document as soon as it is set
  // up.
  const isElsewhere = await takeUp('/')
  const stock = stockIds.map((id) => makeStockPosition({ id, stockName: `Товар ${id}` }))
  // Booking compares the lines with this list and leaves out goods that are not in it.
  useGoodsStore().stockPosition = stock
  // `own` is the id of the document, not of the window; a kept document brings its own id and
  // replaces it. Without a `date` the heading has none, and nothing is dated anew.
  const heading = reactive({ _id: own, comment: '', ...(date && { date }) })
  const lines = stock.map((position) => makeSupplyPosition(position))
  const chosen = computed(() => lines.filter(({ checked }) => checked))
  const documentOf = () => ({ ...heading, lines: chosen.value.map(goodsLine) })
  let wizard!: ReturnType<typeof useNewDocument>
  const wrapper = mount(
    {
      setup: () => (
        (wizard = useNewDocument('supply', {
          heading,
          lines: () => lines,
          documentOf,
          sum: { value: 1350 },
        })),
        () => null
      ),
    },
    { global: { plugins: [router] } },
  )
  // A failed booking does not reject here: `finishing` catches it. Tests judge by the path, the
  // notices and the calls of `send`.
  const press = wizard.finishing(async () => {
    await wizard.book(send)
    return true
  })
  const path = () => router.currentRoute.value.path
  return { heading, lines, documentOf, wizard, press, path, wrapper, isElsewhere }
}

async function typed() {
  const first = await open([1, 2])
  first.heading.comment = 'Накладная 7'
  Object.assign(first.lines[1]!, { checked: true, amount: 12 })
  first.wizard.step.value = 3
  // Watchers run in a microtask. Without this turn an unmount could come before the entries are
  // written.
  await Promise.resolve()
  return first
}

// Gives the real clock back after `setSystemTime`.
afterEach(() => void vi.useRealTimers())
beforeEach(() => {
  localStorage.clear()
  openWindow('a')
  may.edit = true
  journal.mockReset().mockResolvedValue(page)
  send.mockReset().mockResolvedValue({})
})

test('what was entered lies over fresh goods at the next visit, until it is booked', async () => {
  const first = await typed()
  first.wrapper.unmount()
  // The goods come in another order and with one more: entries are matched by `stockId`, not by
  // position.
  const next = await open([3, 2, 1], 'b')
  expect(next.documentOf()).toEqual({
    _id: 'a',
    comment: 'Накладная 7',
    lines: [{ stockId: 2, amount: 12 }],
  })
  expect(next.wizard.step.value).toBe(3)
  const notice = vi.spyOn(notify, 'success')
  await next.press()
  // `\s` also matches the non-breaking space that number formats put between thousands.
  expect(notice).toHaveBeenCalledWith(expect.stringMatching(/Поставка, 1\s350,00/))
  expect(next.path()).toBe('/moving')
  expect((await open([1, 2])).documentOf().lines).toEqual([])
})

test('how to begin a new one instead is told as long as its page is there', async () => {
  const told = () => JSON.stringify(useDeviceStore().notifications)
  await typed()
  const { wrapper } = await open([1, 2], 'b')
  expect(told()).toContain('Новый документ')
  wrapper.unmount()
  expect(told()).not.toContain('Новый документ')
})

test('goods that have gone meanwhile are named', async () => {
  const notice = vi.spyOn(notify, 'danger').mockImplementation(() => {})
  await typed()
  // The fresh goods can't tell what number 2 was called; the name comes from those kept with the
  // document.
  expect((await open([1, 3], 'b')).documentOf().lines).toEqual([])
  expect(notice).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Товар 2'), 30_000)
})

// The document begins on the 3rd and is opened on the 4th and again on the 5th. Left alone, it
// ends up with the 5th: being dated by the wizard does not count as a choice of the user. A date
// chosen by hand, or one that was already sent, stays, since a sent document may be booked under
// it.
test.each([
  ['of its own day is dated anew', undefined, false, '2027-03-05 08:00:00'],
  ['keeps the date that was chosen', '2027-03-02 10:00:00', false, '2027-03-02 10:00:00'],
  ['keeps the date that it was sent with', undefined, true, '2027-03-03 20:00:00'],
])('a document that is gone on with days later %s', async (_, chosen, isSent, date) => {
  const first = await open([1, 2], 'a', '2027-03-03 20:00:00')
  first.heading.comment = 'Накладная 7'
  if (chosen) first.heading.date = chosen
  await Promise.resolve()
  // A failure without a status is a lost answer, not a refusal, so the document goes on counting
  // as sent.
  send.mockRejectedValueOnce(new HttpFailure('Нет соединения'))
  if (isSent) await first.press()
  first.wrapper.unmount()
  await open([1, 2], 'b', '2027-03-04 08:00:00')
  expect((await open([1, 2], 'c', '2027-03-05 08:00:00')).documentOf()).toMatchObject({
    comment: 'Накладная 7',
    date,
  })
})

test('whoever goes on with a document is told which one it is', async () => {
  await open([1], 'a', '2027-03-05 08:00:00').then(({ heading }) => (heading.comment = 'Молоко'))
  await Promise.resolve()
  const notice = vi.spyOn(notify, 'info')
  await open([1], 'b', '2027-03-05 09:00:00')
  // The hour is left open. Both visits fall on one day, so no second notice about a new date joins
  // this one.
  const name = /Поставка, 05\.03\.2027 \d\d:00/
  expect(notice).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(name), 10_000)
})

test('a window that stood open overnight dates its document anew, on the way to the basket', async () => {
  const { heading, wizard, press } = await open([1, 2], 'a', '2027-03-04 20:00:00')
  vi.setSystemTime('2027-03-05 08:00:00Z')
  // The change of step triggers the new date; `book` looks at the day once more, which the press
  // on the 6th shows.
  wizard.step.value = 3
  await Promise.resolve()
  expect(heading).toMatchObject({ date: '2027-03-05 08:00:00' })
  vi.setSystemTime('2027-03-06 08:00:00Z')
  await press()
  expect(send).toHaveBeenCalledWith(
    expect.anything(),
    expect.objectContaining({ date: '2027-03-06 08:00:00' }),
  )
})

test('goods that were removed in another window are named, and nothing is sent', async () => {
  const { press, documentOf } = await typed()
  const notice = vi.spyOn(notify, 'danger').mockImplementation(() => {})
  // The store changes under an open wizard, whose own lines still hold goods 2.
  useGoodsStore().stockPosition = [makeStockPosition({ id: 1 })]
  await press()
  // The press stops before anything is marked as sent, and the gone line is unchecked, so another
  // press would send what remains.
  expect(send).not.toHaveBeenCalled()
  expect(notice).toHaveBeenLastCalledWith(expect.stringContaining('Товар 2'), 30_000)
  expect(documentOf().lines).toEqual([])
})

test('a journal that fails to open has nothing booked again', async () => {
  const { press, path } = await typed()
  journal.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await press()
  expect(path()).toBe('/')
  await press()
  expect(path()).toBe('/moving')
  // The first press had already booked and let go of the entries; the second only opened the
  // journal.
  expect(send).toHaveBeenCalledTimes(1)
})

/** The first press of the document was booked, but nobody heard of it. */
async function bookedBefore(_id = 'a') {
  const first = await typed()
  send.mockRejectedValueOnce(new HttpFailure('Нет соединения'))
  await first.press()
  first.lines[1]!.amount = 15
  // The document was sent first with 12 and now stands at 15. The answer names the row that is
  // already booked: with this document's `_id` the wizard leads to it, with another one it stays.
  send.mockRejectedValueOnce(new DoneBefore({ _id, id: 7, type: 'supply' }))
  await first.press()
  return first
}

test('what was changed since a lost answer goes over to the booked supply', async () => {
  const { path } = await bookedBefore()
  expect(path()).toBe('/supply/edit/7')
  // The new amount waits at the address of the edit page, where that page's visit can take it up,
  // and the wizard's own place is emptied.
  expect(placeOf('/supply/edit/7').read()?.document).toMatchObject({
    lines: [{ stockId: 2, amount: 15 }],
  })
  expect((await open([1, 2])).documentOf().lines).toEqual([])
})

test('what another window has heard to be booked is not sent again', async () => {
  const first = await typed()
  send.mockRejectedValueOnce(new HttpFailure('Нет соединения'))
  await first.press()
  openWindow('b', 'a')
  const second = await open([1, 2], 'b')
  // The second window hears about document `a`, though its own is `b`. `tellBooked` notes it
  // beside the kept document `a`.
  send.mockRejectedValueOnce(new DoneBefore({ _id: 'a', id: 7, type: 'supply' }))
  await second.press()
  openWindow('c', 'b')
  const again = await open([1, 2], 'c')
  expect(again.documentOf()).toMatchObject({ _id: 'a', comment: 'Накладная 7' })
  await again.press()
  // One call from each of the first two windows. The third finds the note, sees that its document
  // equals what was sent, and goes to the journal without a call.
  expect(send).toHaveBeenCalledTimes(2)
  expect(again.path()).toBe('/moving')
})

test('whoever may not change it is told what is missing in it', async () => {
  may.edit = false
  const notice = vi.spyOn(notify, 'danger').mockImplementation(() => {})
  const { path } = await bookedBefore()
  expect(path()).toBe('/supply/7')
  // Goods 2 differ as 12 before and 15 now, but are named once. `Infinity` keeps the notice until
  // it is dismissed.
  expect(notice).toHaveBeenLastCalledWith(expect.stringContaining('Товар 2'), Infinity)
})

test('another document, booked by an earlier press, leaves this one as typed', async () => {
  const { path } = await bookedBefore('z')
  expect(path()).toBe('/')
  // The row `z` is not this document, so the entries stay kept, with the changed amount.
  expect((await open([1, 2])).documentOf().lines).toEqual([{ stockId: 2, amount: 15 }])
})

test('a refusal leaves everything as typed, over remains that are read again', async () => {
  const { press, path, lines } = await typed()
  const departmentAmount = [{ departmentId: 3, amount: 8 }]
  vi.stubGlobal('fetch', async () =>
    Response.json({ stockPosition: [{ id: 2, stockName: 'Товар 2', departmentAmount }] }),
  )
  // The status makes this a refusal: the document no longer counts as sent, and the remains are
  // fetched again through the stub above.
  send.mockRejectedValueOnce(new HttpFailure('Недостаточный остаток', 422))
  await press()
  expect(path()).toBe('/')
  // Only the remains are replaced; the check mark and the amount are the user's.
  expect(lines[1]).toMatchObject({ checked: true, amount: 12, departmentAmount })
})

test('each window has a document of its own, and the next one takes up what is left', async () => {
  const first = await typed()
  openWindow('b', 'a')
  const second = await open([1, 2], 'b')
  // Window `a` is still open and keeps its document, so `b` starts an empty one and is told of the
  // other.
  expect(second).toMatchObject({ isElsewhere: true, wizard: { isBegun: false } })
  second.heading.comment = 'Накладная 8'
  await Promise.resolve()
  await second.press()
  await first.press()
  expect(send.mock.calls.map(([, document]) => document)).toMatchObject([
    { comment: 'Накладная 8', lines: [] },
    { comment: 'Накладная 7', lines: [{ stockId: 2 }] },
  ])

  openWindow('c')
  const third = await open([1, 2], 'c')
  third.heading.comment = 'Накладная 9'
  await Promise.resolve()
  openWindow('d')
  // `c` is closed by now, so `d` inherits its document. `e` opens while `d` still holds it, and
  // begins with nothing.
  expect((await open([1, 2], 'd')).documentOf().comment).toBe('Накладная 9')
  openWindow('e', 'd')
  expect((await open([1, 2], 'e')).documentOf().comment).toBe('')
})
