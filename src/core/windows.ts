import { promiseTimeout } from '@vueuse/core'
import { newUuid } from '@/core/uuid'

/** This window's name; a reload gives it a new one. */
export const thisWindow = newUuid()

/**
 * As long as the window lives it holds a lock of its name, long before it keeps something: what
 * stands under a name without a lock is left. Browsers give locks to HTTPS and localhost alone.
 */
const lockOf = (window: string) => `tabulo-till-${window}`
const locks = globalThis.navigator?.locks as LockManager | undefined
void locks?.request(lockOf(thisWindow), () => new Promise(() => {}))

// A page that comes back out of the browser's cache has lost its lock, and others have taken over what
// stood under its name.
globalThis.addEventListener?.('pageshow', ({ persisted }) => persisted && location.reload())

/** A window that is at work touches its record every few seconds, in the background every minute. */
const silence = 2 * 60_000
export const isTouched = (at = 0) => Math.abs(Date.now() - at) < silence

/** Whether a window is still open; where there are no locks, its record's last touch tells. */
export async function isWindowOpen(window: string, touchedAt?: number): Promise<boolean> {
  if (!locks) return window === thisWindow || isTouched(touchedAt)
  const { held = [] } = await locks.query()
  return held.some(({ name }) => name === lockOf(window))
}

/** Calls back, in one window alone, when the named one has gone. */
export async function whenEnded(window: string, isAtWork: () => boolean, take: () => void) {
  if (locks) {
    return locks.request(lockOf(window), async () => {
      take()
      // Other windows see a moment later that it is gone.
      await promiseTimeout(1000)
    })
  }
  while (isAtWork()) await promiseTimeout(silence / 4)
  take()
}
