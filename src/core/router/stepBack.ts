import { watch } from 'vue'
import type { Router } from 'vue-router'
import { isLedUp, isRepeated, repeatPage } from './trail'

/** What the browser's step back does in place of leaving the page, the topmost last. */
const takers: (() => void)[] = []
let router: Router | undefined
/** The router is about to take a step back to the page in sight. */
let isReturning = false

/**
 * A dialog that fills a phone's screen looks like a page, and the phone's own way back has to close
 * it; leaving the page below would lose what was typed. Returns what ends it.
 */
export function takeStepBack(take: () => void): () => void {
  takers.push(take)
  holdFirstPage()
  return () => {
    const index = takers.indexOf(take)
    if (index >= 0) takers.splice(index, 1)
  }
}

/**
 * For what leads on when it is closed: after a step back the browser is on its way to the page in sight,
 * and the next page would take the place of another one.
 */
export const whenBackOnPage = (): Promise<unknown> =>
  isReturning
    ? new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    : Promise.resolve()

/** `takeStepBack` for as long as something is open; it ends with its component, too. */
export function useStepBackWhile(isOpen: () => boolean, take: () => void): void {
  watch(isOpen, (now, _, onCleanup) => void (now && onCleanup(takeStepBack(take))), {
    immediate: true,
  })
}

/**
 * Nothing lies behind a tab's first page: a step back would leave the client without asking. One
 * more entry for the same page takes that step. While the history is on its way elsewhere, an entry
 * would cut off the way forward.
 */
function holdFirstPage(): void {
  if (isReturning) return
  const state = router?.options.history.state
  if (state && !state.back && state.current === router?.currentRoute.value.fullPath) repeatPage()
}

export function guardStepsBack(given: Router): void {
  router = given
  let delta = 0
  given.options.history.listen((_to, _from, step) => void (delta = step.delta))
  given.beforeEach(() => {
    const step = delta
    delta = 0
    const take = step < 0 && !isLedUp() ? takers.at(-1) : undefined
    if (take) {
      isReturning = true
      const hasReturned = () => {
        isReturning = false
        if (takers.length) holdFirstPage()
      }
      window.addEventListener('popstate', hasReturned, { once: true })
      take()
    }
    // The page has nothing open any more that its second entry was for.
    if (!take && isRepeated(step)) given.go(Math.sign(step))
    return !take
  })
}
