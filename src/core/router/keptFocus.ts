import { focusHeading } from './pageFocus'

const stops =
  'a[href], button:not(:disabled), input:not(:disabled), textarea:not(:disabled), [tabindex]'

/** Where something stood in the elements around it, from the inside out: behind these. */
type Place = { parent: Element; before: Element[] }[]

/** Of what had the focus by keyboard. */
const places = new WeakMap<Element, { place: Place; page: string }>()

/** A finger needs no place to go on from, and a field that took the focus would bring up its keys. */
let isByHand = false

/**
 * A press may take away what was pressed: a folder opens, "open" becomes "close", a row is removed.
 * What stands in its place then takes the focus: else the keyboard would begin at the top of the
 * page again, and a screen reader fall silent. New pages have a way of their own (`pageFocus`).
 */
export function keepFocus(): void {
  document.addEventListener('pointerdown', () => (isByHand = true), true)
  document.addEventListener('keydown', () => (isByHand = false), true)
  let last: Element | undefined
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof Element)) return
    last = target
    if (!target.matches(':focus-visible')) return
    places.set(target, { place: placeOf(target), page: page() })
  })
  new MutationObserver(() => {
    if (!last || last.isConnected) return
    focusAgain(last)
    last = undefined
  }).observe(document.body, { childList: true, subtree: true })
}

/** Gives the focus back to what had it, or to what has taken its place. */
export function focusAgain(element: Element): void {
  if (element.isConnected) {
    if (element instanceof HTMLElement) element.focus({ preventScroll: true })
    return
  }
  const was = places.get(element)
  // What comes is still being drawn, and a dialog that opens takes the focus itself.
  setTimeout(() => {
    if (document.activeElement !== document.body || was?.page !== page()) return
    // The heading of a section that loads makes way for the page's own.
    if (element.matches('h1')) focusHeading()
    else if (!isByHand) successorIn(was.place)?.focus({ preventScroll: true })
  }, 50)
}

const page = () => location.hash.split('?')[0]!

function placeOf(element: Element): Place {
  const place: Place = []
  let one = element
  while (one.parentElement?.closest('main, [role="dialog"]')) {
    const parent = one.parentElement
    const siblings = [...parent.children]
    place.push({ parent, before: siblings.slice(0, siblings.indexOf(one)) })
    one = parent
  }
  return place
}

function successorIn(place: Place): HTMLElement | undefined {
  for (const { parent, before } of place) {
    if (!parent.isConnected) continue
    const left = [...parent.querySelectorAll<HTMLElement>(stops)].filter(
      (stop) => stop.tabIndex >= 0 && stop.getClientRects().length > 0,
    )
    if (!left.length) continue
    const last = before.findLast((one) => one.isConnected)
    const follows = (stop: Element) =>
      !last || last.compareDocumentPosition(stop) === Node.DOCUMENT_POSITION_FOLLOWING
    return left.find(follows) ?? left.at(-1)
  }
  return undefined
}
