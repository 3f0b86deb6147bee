/*
 * Tells an element's owner of clicks elsewhere: the body hears the clicks that bubble up to it,
 * and the element stops its own on the way, so its ancestors don't hear those either.
 */
import type { Directive } from 'vue'

type Listener = (event: MouseEvent) => void
/**
 * Takes both listeners off again; an element mounted without a function has no entry.
 */
const ends = new WeakMap<HTMLElement, () => void>()

/** Calls its function for every click on the page outside the element. */
export const vClickOutside: Directive<HTMLElement, Listener | undefined> = {
  mounted(element, { value }) {
    if (!value) return
    if (typeof value !== 'function') {
      console.error('Value for directive "v-click-outside" should be a function')
      return
    }
    const stop = (event: MouseEvent) => event.stopPropagation()
    element.addEventListener('click', stop)
    document.body.addEventListener('click', value)
    ends.set(element, () => {
      element.removeEventListener('click', stop)
      document.body.removeEventListener('click', value)
    })
  },
  beforeUnmount(element) {
    ends.get(element)?.()
  },
}
