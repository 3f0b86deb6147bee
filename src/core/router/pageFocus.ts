import type { Router } from 'vue-router'

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** On phones and at the till it stands in the top bar. */
const heading = 'main h1, header :is(h1, [aria-level="1"])'

/** Says where one is, and lets the keyboard go on from there; false as long as there is none. */
export function focusHeading(): boolean {
  const place = document.querySelector<HTMLElement>(heading)
  if (!place?.innerText) return false
  place.tabIndex = -1
  place.focus({ preventScroll: true })
  return true
}

/**
 * With a page goes what had the focus, or it stays behind in the menu: the heading of the new page
 * takes it, so that the keyboard goes on from there and a screen reader says where one is.
 */
export function focusNewPages(router: Router): void {
  router.afterEach(async (to, from, failure) => {
    if (failure || to.path === from.path || !from.matched.length) return
    // A page may load before it shows.
    for (let tries = 0; tries < 40; tries++) {
      await wait(50)
      if (router.currentRoute.value.path !== to.path || !isFree(document.activeElement)) return
      if (focusHeading()) return
      const page = document.querySelector<HTMLElement>('main')
      if (!page || tries <= 10) continue
      page.tabIndex = -1
      page.ariaLabel = document.title
      return page.focus({ preventScroll: true })
    }
  })
}

const isFree = (element: Element | null) =>
  !element || element === document.body || element.closest('nav') !== null
