import { expect, it, vi } from 'vitest'
import { watchSending } from './sentAgain'

it.each([
  ['a slow server', { requestStart: 1 }, 8000, false],
  ['a new connection', { domainLookupStart: 1, connectEnd: 900, requestStart: 901 }, 1200, false],
  ['a connection that broke', { requestStart: 300 }, 310, true],
  ['another host that keeps its times to itself', { requestStart: 0 }, 4000, false],
  ['such a host after a long time', { requestStart: 0 }, 6000, true],
  ['a browser that notes nothing', undefined, 6000, true],
])('tells whether the browser may have sent again: %s', (_, times, duration, expected) => {
  const used = { domainLookupStart: 0.5, connectEnd: 0.5 }
  const note = { initiatorType: 'fetch', startTime: 0.5, ...used, ...times }
  const now = vi.fn().mockReturnValueOnce(0).mockReturnValue(duration)
  const getEntriesByType = () => (times ? [note] : [])
  vi.stubGlobal('performance', { now, getEntriesByType, clearResourceTimings: () => {} })
  expect(watchSending(5000)()).toBe(expected)
  vi.unstubAllGlobals()
})
