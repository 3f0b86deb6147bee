/*
 * Checks what becomes of payments whose answer is missing, and of the notices about them, across
 * reloads, sign-outs and repeated attempts. A stubbed fetch answers from the receipts in open, and
 * fake timers drive the waiting. What is to outlive a reload must pass through sessionStorage,
 * since reload replaces all stores.
 */
import { createPinia, setActivePinia } from 'pinia'
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { useAuthStore } from '@/core/session/auth'
import { endSession, maySignOut } from '@/core/session/session'
import { useUnsettledPayments } from './unsettled'

const closed = 'Чек уже закрыт. Проверьте фискальный чек'
/** Receipts that are still open, by cafe; null: nobody answers. */
let open: Record<string, number[]> | null
let asked: string[]

beforeEach(() => {
  vi.useFakeTimers()
  sessionStorage.clear()
  useAuthStore().$patch({ token: 'first' })
  open = { 1: [], 2: [] }
  asked = []
  // The cafe is the fourth piece of the path: '/api/cafe/2/terminal/receipts' splits into '',
  // 'api', 'cafe', '2' and so on. While open is null the call rejects as a lost connection does.
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(url)
    if (!open) throw new TypeError('Failed to fetch')
    const receipts = open[url.split('/')[3]!]!.map((id) => ({ id }))
    return Response.json({ receipts })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** The page is loaded anew: all that is left is what the window keeps. */
function reload() {
  // A new Pinia starts with empty stores, so the token has to be set again before the payments are
  // looked at.
  setActivePinia(createPinia())
  useAuthStore().$patch({ token: 'first' })
  return useUnsettledPayments()
}

const notices = () => useDeviceStore().notifications.map(({ text }) => text)

it('tells after a reload that a payment was booked, whichever cafe is open', async () => {
  useUnsettledPayments().begin(2, 1301)
  // Neither a failed request nor a receipt that is still open brings a notice; only its absence
  // from the list of cafe 2 does.
  open = null
  reload()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(notices()).toEqual([])
  open = { 2: [1301] }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(notices()).toEqual([])
  open = { 2: [] }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(notices()).toEqual([`#1301 · ${closed}`])
  expect(new Set(asked)).toEqual(new Set(['/api/cafe/2/terminal/receipts']))
})

it('forgets a payment that never reached the server', async () => {
  useUnsettledPayments().begin(1, 1253)
  open = { 1: [1253] }
  const unsettled = reload()
  expect(unsettled.isAnswerMissing(1)).toBe(true)
  await vi.advanceTimersByTimeAsync(70_000)
  expect(unsettled.isAnswerMissing(1)).toBe(false)
  // The receipt closes only after the payment was given up, so this must no longer count as news
  // about it.
  open = { 1: [] }
  await vi.advanceTimersByTimeAsync(70_000)
  expect(notices()).toEqual([])
})

it('says nothing of a payment that was sent anew and has its answer', async () => {
  const unsettled = useUnsettledPayments()
  // The same receipt is begun twice: the search started for the first attempt must fall silent
  // once the second one has ended.
  void unsettled.findOut(unsettled.begin(1, 1253))
  unsettled.end(unsettled.begin(1, 1253))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(notices()).toEqual([])
})

it('keeps one notice for all receipts with the same news until it is closed', async () => {
  useUnsettledPayments().tell(1, 1253, 'Нет бумаги')
  useUnsettledPayments().tell(1, 1254, 'Нет бумаги')
  expect(notices()).toEqual(['#1253, #1254 · Нет бумаги'])
  reload()
  expect(notices()).toEqual(['#1253, #1254 · Нет бумаги'])

  const device = useDeviceStore()
  device.removeNotice(device.notifications[0]!._id)
  // Vue runs watchers after the current code, so they get their turn before the stores are
  // replaced.
  await nextTick()
  reload()
  expect(notices()).toEqual([])
})

it('is waited for by a sign-out, but not for ever', async () => {
  const unsettled = useUnsettledPayments()
  const payment = unsettled.begin(1, 1253)
  const mayGo = vi.fn()
  void maySignOut().then(mayGo)
  await vi.advanceTimersByTimeAsync(5000)
  expect(mayGo).not.toHaveBeenCalled()
  unsettled.end(payment)
  await vi.advanceTimersByTimeAsync(200)
  expect(mayGo).toHaveBeenCalled()

  // This payment is never ended, so the second call of mayGo can only come from the wait running
  // out.
  unsettled.begin(1, 1254)
  void maySignOut().then(mayGo)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(mayGo).toHaveBeenCalledTimes(2)
})

it('waits for the next user when somebody signs out before he has read it', async () => {
  useUnsettledPayments().tell(1, 1253, 'Нет бумаги')
  endSession()
  await nextTick()
  expect(notices()).toEqual([])
  useAuthStore().$patch({ token: 'second' })
  await nextTick()
  expect(notices()).toEqual(['#1253 · Нет бумаги'])
})

// The first text is broken JSON; the second parses, but to a plain string.
it.each(['{', '"text"'])('starts with nothing when the window keeps %s', (kept) => {
  sessionStorage.setItem('payments', kept)
  expect(reload().isAnswerMissing(1)).toBe(false)
})
