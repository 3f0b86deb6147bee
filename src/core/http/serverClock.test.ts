/*
 * Sends a real `http.get` over a stubbed `fetch`, whose `Date` header sets the clock that
 * `serverNow` reads afterwards.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { http } from './http'
import { serverNow } from './serverClock'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('goes by the server, whose answers a till with a wrong clock gets', async () => {
  // Only `Date` is faked, so real timers go on running.
  vi.useFakeTimers({ now: new Date('2027-03-05T18:00:00Z'), toFake: ['Date'] })
  const headers = { Date: 'Fri, 05 Mar 2027 16:00:00 GMT' }
  vi.stubGlobal('fetch', async () => new Response('{}', { headers }))
  await http.get('/api/profile')
  // The lead is now minus two hours, and 18:05 here is 16:05 there.
  vi.setSystemTime(new Date('2027-03-05T18:05:00Z'))
  expect(new Date(serverNow()).toISOString()).toBe('2027-03-05T16:05:00.000Z')
})
