/*
 * Feeds `watchSending` made-up resource timings and a made-up browser name, then asks at the
 * answer whether the request may have gone out twice. Each row overrides a few times of one quick,
 * plain entry; `duration` is what the clock shows at the end.
 */
import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => void vi.unstubAllGlobals())

/**
 * A `requestStart` of 0 gets an entry filtered out, and if no other is left, the time passed
 * decides.
 */
const unnoted = { requestStart: 0 }

it.each([
  ['a slow server', 'Chrome', [{ requestStart: 1 }], 8000, false],
  ['a new connection', 'Chrome', [{ connectEnd: 900, requestStart: 901 }], 1200, false],
  ['a connection that broke', 'Chrome', [{ requestStart: 22 }], 30, true],
  ['the same beside a machine of the venue', 'Chrome', [unnoted, { requestStart: 22 }], 30, true],
  ['a slow server', 'Firefox', [{ responseStart: 3000, responseEnd: 3000 }], 3000, false],
  ['a connection that broke', 'Firefox', [{ responseStart: 300, responseEnd: 305 }], 305, true],
  [
    'a long answer over HTTP/2',
    'Firefox',
    [{ nextHopProtocol: 'h2', responseStart: 300, responseEnd: 400 }],
    400,
    false,
  ],
  ['another host that keeps its times to itself', 'Chrome', [unnoted], 4000, false],
  ['such a host after a long time', 'Chrome', [unnoted], 6000, true],
  ['a browser that notes nothing', 'Chrome', [], 6000, true],
])('tells whether %s was sent to again by %s', async (_, browser, notes, duration, expected) => {
  // With `requestStart` 22 the wait is 22 - 0.5 - 0 = 21.5 ms, just over the 20 allowed on the
  // same host.
  const used = { initiatorType: 'fetch', nextHopProtocol: 'http/1.1' }
  const times = { startTime: 0.5, domainLookupStart: 0.5, connectEnd: 0.5, requestStart: 1 }
  const usual = { ...used, ...times, responseStart: 9, responseEnd: 9 }
  // The first reading, 0, is the start; later ones give the duration.
  vi.stubGlobal('performance', {
    now: vi.fn().mockReturnValueOnce(0).mockReturnValue(duration),
    getEntriesByType: () => notes.map((note) => ({ ...usual, ...note })),
    clearResourceTimings: () => {},
  })
  vi.stubGlobal('navigator', { userAgent: `Mozilla/5.0 ${browser}/140.0` })
  // The browser is looked up once, when the module loads, so it has to load anew after the stub.
  vi.resetModules()
  const { watchSending } = await import('./sentAgain')
  expect(watchSending(5000)()).toBe(expected)
})
