import type { Router } from 'vue-router'

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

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
      const page = document.querySelector<HTMLElement>('main')
      // On phones and at the till it stands in the top bar.
      const heading = document.querySelector<HTMLElement>(
        'main h1, header :is(h1, [aria-level="1"])',
      )
      const place = heading?.innerText ? heading : tries > 10 ? page : undefined
      if (!place) continue
      place.tabIndex = -1
      if (place === page) page.ariaLabel = document.title
      return place.focus({ preventScroll: true })
    }
  })
}

const isFree = (element: Element | null) =>
  !element || element === document.body || element.closest('nav') !== null
