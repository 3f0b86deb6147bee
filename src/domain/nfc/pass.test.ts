/*
 * Checks passes at the turnstiles with a stubbed fetch in place of the bridge: how long the till
 * waits, what counts as a pass and what is left on screen. Timers and stubs are undone after each
 * test, as only one of them fakes the clock.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { endPass, givePass } from './pass'

const bridge = { isActive: true, percoIntegration: true, ipAddress: 'http://bridge', port: 1 }

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('waits 3 s for a bridge that hangs, and still takes its late pass', async () => {
  vi.useFakeTimers()
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>((resolve) => (answer = resolve)))
  const bracelet = { nfcUid: 'A1', outsideId: null }
  const pass = givePass(bridge, bracelet, 'Анна')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await pass).toBe(false)
  answer(Response.json({ id: 7 }))
  // Moves no time, but lets the pending promise steps run that write the number into the bracelet.
  await vi.advanceTimersByTimeAsync(0)
  expect(bracelet.outsideId).toBe(7)
})

it('takes the word of a bridge that only says yes', async () => {
  vi.stubGlobal('fetch', async () => new Response('OK'))
  // Plain text has no id, so the pass counts while the bracelet gets no number.
  expect(await givePass(bridge, { nfcUid: 'A1' }, 'Анна')).toBe(true)
})

it('takes back a pass that another till has given, and is silent where there was none', async () => {
  const fetch = vi.fn(async (_url: string) => new Response('Нет такой карты', { status: 404 }))
  vi.stubGlobal('fetch', fetch)
  await endPass(bridge, { nfcUid: 'A1', outsideId: null })
  expect(fetch.mock.calls[0]![0]).toBe('http://bridge:1/api/perco/remove/A1')
  expect(useDeviceStore().notifications).toEqual([])
})
