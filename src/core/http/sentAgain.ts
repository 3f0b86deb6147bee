import { settings } from '@/core/settings'

/** In ms. To another host a browser may first send a question of its own. */
const usualWait = settings.serverRoot ? 1000 : 20

const isFirefox = globalThis.navigator?.userAgent.includes('Firefox/')

/**
 * What broke off before the answer's first byte browsers send again by themselves, and tell nobody. But
 * they note when a request has gone out at last. Returns what tells, at the answer, whether that may
 * have happened since. A server on another host may keep these times to itself: then it is thought
 * possible after `slow` ms.
 */
export function watchSending(slow: number): () => boolean {
  // Nothing more is noted once the list is full.
  performance.clearResourceTimings()
  const start = performance.now()
  return () => {
    const notes = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // Machines of the venue keep their times to themselves.
    const sent = notes.filter(
      (one) => one.initiatorType === 'fetch' && one.startTime >= start && one.requestStart > 0,
    )
    if (!sent.length) return performance.now() - start > slow
    return sent.some((one) => {
      const connecting = one.connectEnd - one.domainLookupStart
      const hasLeftLate = one.requestStart - one.startTime - connecting > usualWait
      // Firefox notes the first sending, and the break as the answer's beginning.
      const hasPaused = isFirefox && one.responseEnd > one.responseStart
      return hasLeftLate || (hasPaused && one.nextHopProtocol === 'http/1.1')
    })
  }
}
