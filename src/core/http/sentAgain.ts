import { settings } from '@/core/settings'

/** In ms. To another host a browser may first send a question of its own. */
const usualWait = settings.serverRoot ? 1000 : 250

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
    const sent = notes.filter((one) => one.initiatorType === 'fetch' && one.startTime >= start)
    const isNoted = sent.length > 0 && sent.every(({ requestStart }) => requestStart > 0)
    if (!isNoted) return performance.now() - start > slow
    return sent.some(({ startTime, domainLookupStart, connectEnd, requestStart }) => {
      const connecting = connectEnd - domainLookupStart
      return requestStart - startTime - connecting > usualWait
    })
  }
}
