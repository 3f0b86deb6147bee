import { useEventListener, useIntervalFn } from '@vueuse/core'
import { onDevice } from '@/core/onDevice'
import { useUserStore } from '@/core/session/user'
import { isWindowOpen, thisWindow, whenEnded } from '@/core/windows'
import type { FoundEntry } from './documents'

/** A document as its wizard holds it. */
export interface Kept<D> {
  document: D
  /** As it was sent first, and not refused. */
  sent?: D
  step: number
  /** What its goods are called: those that have gone since are still to be named. */
  names: string[]
  /** The user has chosen another time than that at which he began. */
  isDated?: boolean
  /** What it was booked as: a press in another window may be the first to hear of it. */
  booked?: FoundEntry
}

interface Stored<D> extends Kept<D> {
  /** When its window was last at it. */
  at: number
  hasGone: boolean
}

const name = 'document'
const userId = () => useUserStore().user?.userId ?? ''

/** Where a window keeps what is entered at a page. Each has a place of its own. */
export function placeOf<D>(path: string, window = thisWindow) {
  const { read, write } = onDevice<Stored<D>>(name, userId(), path, window)
  return {
    read,
    write: (kept: Kept<D> | undefined, hasGone = false) =>
      write(kept && { ...kept, at: Date.now(), hasGone }),
  }
}

/**
 * A window's lock may outlive it for a moment, and browsers give locks to HTTPS and localhost alone:
 * so the place tells, too, whether its window is there.
 */
export function useTouches<D>({ read, write }: ReturnType<typeof placeOf<D>>): void {
  useIntervalFn(() => write(read()), 60_000)
  useEventListener('pagehide', ({ persisted }) => write(read(), !persisted))
}

/** The windows that have something entered at this page, the latest first. */
function windowsAt(path: string): string[] {
  const place = ['kept', name, userId(), path, ''].join('/')
  const at = (window: string) => placeOf(path, window).read()?.at ?? 0
  try {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(place))
      .map((key) => key.slice(place.length))
      .toSorted((a, b) => at(b) - at(a))
  } catch {
    // Without storage, entries live as long as the page.
    return []
  }
}

/** Tells whatever window has the document that it is booked. */
export function tellBooked(path: string, entry: FoundEntry): void {
  for (const window of windowsAt(path)) {
    const place = placeOf<{ _id: string }>(path, window)
    const kept = place.read()
    if (kept?.document._id === entry._id) place.write({ ...kept, booked: entry }, kept.hasGone)
  }
}

/**
 * Whoever opens a wizard goes on with what stands in his window, else with the latest document whose
 * window has gone. One that is under way in another window stays there: resolves with whether there
 * is one, and nothing here.
 */
export async function takeUp(path: string): Promise<boolean> {
  const own = placeOf(path)
  let isElsewhere = false
  for (const window of windowsAt(path)) {
    if (own.read()) return false
    const left = placeOf(path, window)
    const { at, hasGone } = left.read() ?? {}
    if (!hasGone && (await isWindowOpen(window, at))) {
      isElsewhere = true
      continue
    }
    await new Promise<void>((taken) => {
      const take = () => {
        // Another new window may have been quicker.
        own.write(left.read())
        left.write(undefined)
        taken()
      }
      void whenEnded(window, () => false, take)
    })
  }
  return isElsewhere && !own.read()
}
