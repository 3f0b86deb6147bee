import { HttpFailure, isRefusal, timedOut } from './http/exchange'
import { unreported } from './http/http'

export const second = 1000
/** How long a server may be at a request, and how long a look at it lasts at most. */
export const longest = 30 * second

const isSlow = (failure: unknown) =>
  failure instanceof HttpFailure && (failure.hasTimedOut || failure.status === 504)
export const wait = (duration: number) => new Promise((resolve) => setTimeout(resolve, duration))

/** A reading of which no press has to wait: for a cafe that was left it never comes. */
export const look = <T>(work: () => T | Promise<T>): Promise<T> =>
  Promise.race([
    unreported(async () => work()),
    wait(longest).then(() => {
      throw timedOut()
    }),
  ])

/** Looks until there is something to see. A till's clock jumps, so the page's own counts. */
export async function lookFor<T>(work: () => Promise<T | undefined>, time: number) {
  const end = performance.now() + time
  for (;;) {
    // The line may still be down; the next press looks first.
    const found = await look(work).catch(() => undefined)
    const left = end - performance.now()
    if (found || left <= 0) return found || undefined
    await wait(Math.min(3 * second, left))
  }
}

/**
 * Sends, and finds out what has become of it. Only the server's own refusal is a no: after anything
 * else it may still be at it, and `work` looks for something that the server didn't show before,
 * again and again or once at the end.
 */
export async function sure<T, Found>(
  send: () => Promise<T>,
  work?: () => Promise<Found | undefined>,
  looksOnce = false,
): Promise<T | Found> {
  try {
    return await unreported(send)
  } catch (failure) {
    if (!work || isRefusal(failure) || !(failure instanceof HttpFailure)) throw failure
    const time = (isSlow(failure) ? 15 : 2) * second
    if (looksOnce) await wait(time)
    const found = await lookFor(work, looksOnce ? 0 : time)
    if (!found) throw failure
    return found
  }
}
