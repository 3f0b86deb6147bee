import type { Router } from 'vue-router'

/** What the browser's step back does in place of leaving the page, the topmost last. */
const takers: (() => void)[] = []

/**
 * A dialog that fills a phone's screen looks like a page, and the phone's own way back has to close
 * it; leaving the page below would lose what was typed. Returns what ends it.
 */
export function takeStepBack(take: () => void): () => void {
  takers.push(take)
  return () => {
    const index = takers.indexOf(take)
    if (index >= 0) takers.splice(index, 1)
  }
}

export function guardStepsBack(router: Router): void {
  let isBack = false
  router.options.history.listen((_to, _from, { delta }) => (isBack = delta < 0))
  router.beforeEach(() => {
    const take = isBack ? takers.at(-1) : undefined
    isBack = false
    take?.()
    return !take
  })
}
