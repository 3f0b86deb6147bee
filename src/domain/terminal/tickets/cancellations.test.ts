/*
 * Runs the delivery of cancellation tickets against a made-up printer service and a fake clock.
 * `printer` decides how the service behaves and `papers` counts what it printed, so a test can
 * tell a ticket that was printed from one that was only reported. Leaving and reopening the page
 * is played through with `pagehide` and `pageshow` events. The waiting list belongs to the module
 * and not to a store, so it is emptied after each test along with the storage.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { useAuthStore } from '@/core/session/auth'
import { endSession } from '@/core/session/session'
import {
  dropCancellation,
  removalsUnderWay,
  resumeCancellations,
  sendCancellations,
  takeRemovals,
  waitingCancellations,
} from './cancellations'
import type { Ticket } from './tickets'

/**
 * The printer needs an id, since `printTicket` refuses a ticket without one, and it is the comment
 * that makes this a cancellation and not an order.
 */
const ticket: Ticket = {
  printer: { id: 3, ip: 'http://venue', port: '1', status: 1 },
  body: {
    departmentName: 'Бар',
    tileName: 'Окно',
    employee: 'Белов Илья',
    receiptId: 70,
    date: '05.03.2027 19:00',
    selling: [{ name: 'Чай', quantity: '2', price: 320 }],
    comment: 'Ошибка',
  },
}

type Printer = 'on' | 'off' | 'unreachable' | 'losing answers'
let printer: Printer
let papers: number

beforeEach(() => {
  vi.useFakeTimers()
  printer = 'on'
  papers = 0
  vi.stubGlobal('fetch', async (url: string) => {
    if (printer === 'unreachable') throw new TypeError('Failed to fetch')
    if (url.includes('check-connection')) {
      return new Response(JSON.stringify({ status: printer !== 'off' }))
    }
    if (printer === 'off') return new Response('{}', { status: 409 })
    // Counted before the answer is lost: a printer that is "losing answers" has printed, and its
    // connection check still succeeds.
    papers++
    if (printer === 'losing answers') throw new TypeError('Failed to fetch')
    return new Response('{}')
  })
  // The `pagehide` listener stores nothing unless somebody is signed in.
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
})
afterEach(() => {
  waitingCancellations.value = []
  sessionStorage.clear()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const pass = (time: number) => vi.advanceTimersByTimeAsync(time)
const notices = () => useDeviceStore().notifications.map(({ text }) => text)

// `waiting` is what the list holds after 30 seconds, `papers` the total once the printer has been
// on for another 30. A lost answer from a printer that can be reached counts as perhaps printed:
// nothing waits, nothing is printed twice, and the cashier is asked to look.
it.each<[Printer, waiting: number, papers: number]>([
  ['on', 0, 1],
  ['off', 1, 1],
  ['unreachable', 1, 1],
  ['losing answers', 0, 1],
])('a printer that is %s gets its ticket once', async (state, waiting, count) => {
  printer = state
  sendCancellations([ticket])
  await pass(30_000)
  expect(waitingCancellations.value).toHaveLength(waiting)
  printer = 'on'
  await pass(30_000)
  expect([papers, waitingCancellations.value]).toEqual([count, []])
  const isUnsure = notices().includes('Бар: проверьте, напечатана ли отмена: Чай ×2 (Окно)')
  expect(isUnsure).toBe(state === 'losing answers')
})

it('a ticket that the cashier drops is printed no more', async () => {
  printer = 'off'
  sendCancellations([ticket])
  await pass(1000)
  // One second in, the next try is still nine seconds away. The loop finds its ticket gone when it
  // wakes, and ends.
  dropCancellation(waitingCancellations.value[0]!)
  printer = 'on'
  await pass(30_000)
  expect(papers).toBe(0)
})

it('a waiting ticket outlives a reload, but is stored at no other time', async () => {
  printer = 'off'
  sendCancellations([ticket])
  await pass(1000)
  // A window that is duplicated now begins without it.
  expect(sessionStorage).toHaveLength(0)
  window.dispatchEvent(new Event('pagehide'))
  // Plays the reload: the ticket now exists only in the storage, and `resumeCancellations` takes
  // it out of there and prints it at once.
  waitingCancellations.value = []
  printer = 'on'
  resumeCancellations()
  await pass(1000)
  expect([papers, sessionStorage.length]).toEqual([1, 0])
})

it('a page that is brought back as it was leaves nothing to the next one', async () => {
  printer = 'off'
  sendCancellations([ticket])
  await pass(1000)
  window.dispatchEvent(new Event('pagehide'))
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect(sessionStorage).toHaveLength(0)
})

it('nobody’s name is stored after a sign-out', async () => {
  printer = 'off'
  sendCancellations([ticket])
  await pass(1000)
  useAuthStore().clearTokens()
  window.dispatchEvent(new Event('pagehide'))
  expect(sessionStorage).toHaveLength(0)
})

it('whoever signs in next takes no removal for one of his own', () => {
  removalsUnderWay.add({ cafeId: 1, lines: [], comment: '', since: 0 })
  endSession()
  // With nobody signed in `pagehide` would store nothing anyway. Only a second sign-in shows that
  // the end of the session has emptied the set.
  useAuthStore().saveTokens({ accessToken: 'b', refreshToken: 'r', expiresIn: 1 })
  window.dispatchEvent(new Event('pagehide'))
  expect(takeRemovals()).toEqual([])
})

// The first can't be parsed, the second is no array, and the third is an array whose entries have
// neither printer nor body.
it.each(['{', '"text"', '[null, {}]'])('a damaged list, %s, counts as none', (stored) => {
  sessionStorage.setItem('cancellations', stored)
  expect(resumeCancellations).not.toThrow()
  expect(waitingCancellations.value).toEqual([])
})
