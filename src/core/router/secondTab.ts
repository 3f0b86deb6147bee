import type { Router } from 'vue-router'

/**
 * Rows and cards lead to their pages by script. With Ctrl held they open in a second tab all the
 * same, as links do, and leave alone what is being done in this one.
 */
export function openSecondTabs(router: Router): void {
  const push = router.push
  let isAsked = false

  router.push = (to) => {
    if (!isAsked) return push(to)
    window.open(router.resolve(to).href, '_blank', 'noopener')
    return Promise.resolve()
  }
  window.addEventListener(
    'click',
    (event) => {
      isAsked = event.ctrlKey || event.metaKey
      // What a save leads to later belongs here.
      if (isAsked) setTimeout(() => (isAsked = false))
    },
    { capture: true },
  )
}

/** The middle button does the same; it makes no click of its own. */
export function pressWithCtrl(event: MouseEvent): void {
  if (event.button !== 1) return
  event.currentTarget!.dispatchEvent(new MouseEvent('click', { bubbles: true, ctrlKey: true }))
}

/** Else the middle button begins to scroll. */
export function keepMiddleButton(event: MouseEvent): void {
  if (event.button === 1) event.preventDefault()
}
