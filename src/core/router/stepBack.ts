import type { Router } from 'vue-router'

/** What the browser's step back does in place of leaving the page, the topmost last. */
const takers: (() => void)[] = []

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
 * Nothing lies behind a tab's first page: a step back would leave the client without asking. One
 * more entry for the same page takes that step.
 */
function holdFirstPage(): void {
  const state = history.state as { back?: unknown; isHeld?: boolean } | null
  if (state && !state.back && !state.isHeld) history.pushState({ ...state, isHeld: true }, '')
}

export function guardStepsBack(router: Router): void {
  let isBack = false
  router.options.history.listen((to, from, { delta }) => {
    isBack = delta < 0 || (delta === 0 && to === from)
  })
  router.beforeEach((to, from) => {
    const take = isBack ? takers.at(-1) : undefined
    isBack = false
    take?.()
    // A step from another page is taken back by the router itself.
    if (take && takers.length && to.fullPath === from.fullPath) {
      holdFirstPage()
      // The router refuses such a step with one more; whatever is still open holds the page anew.
      const holdAgain = () => void (takers.length && holdFirstPage())
      window.addEventListener('popstate', holdAgain, { once: true })
    }
    return !take
  })
}
