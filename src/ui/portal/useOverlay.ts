import { nextTick, onScopeDispose, watch, type Ref } from 'vue'
import { focusAgain } from '@/core/router/keptFocus'
import { takeStepBack } from '@/core/router/stepBack'

interface Overlay {
  element: Readonly<Ref<HTMLElement | null>>
  close: () => void
}

/** Dialogs, panels and boxes that are open, the topmost last. */
const open: Overlay[] = []

/** Whether something lies over the page. */
export const isOverlaid = () => open.length > 0

const focusable =
  'a[href], button:not(:disabled), input:not(:disabled):not([type="hidden"]), textarea:not(:disabled), select:not(:disabled), [tabindex]:not([tabindex="-1"])'

/**
 * Keyboard of something that lies over the page: it takes the focus, holds it while open, closes
 * on Escape or the browser's step back when it is the topmost one, and gives the focus back.
 */
export function useOverlay(
  element: Readonly<Ref<HTMLElement | null>>,
  isOpen: () => boolean,
  close: () => void,
): void {
  const overlay: Overlay = { element, close }
  let focusedBefore: Element | null = null
  let endStepBack: (() => void) | undefined

  async function enter() {
    focusedBefore = document.activeElement
    open.push(overlay)
    endStepBack = takeStepBack(close)
    if (open.length === 1) document.addEventListener('keydown', onKey)
    await nextTick()
    const root = element.value
    if (root && !root.contains(document.activeElement)) {
      // What a search has left out can't take the focus.
      const marked = [...root.querySelectorAll<HTMLElement>('[autofocus]')].filter(isInSight)
      // The chosen row of a list goes before the list.
      const first =
        marked.find((one) => !one.querySelector('[autofocus]')) ??
        marked[0] ??
        firstField(root) ??
        root
      first.focus({ preventScroll: true })
    }
  }

  function leave() {
    const index = open.indexOf(overlay)
    if (index < 0) return
    open.splice(index, 1)
    endStepBack?.()
    if (!open.length) document.removeEventListener('keydown', onKey)
    const isLost = !document.activeElement || document.activeElement === document.body
    const isInside = element.value?.contains(document.activeElement)
    if ((isLost || isInside) && focusedBefore) focusAgain(focusedBefore)
  }

  watch(isOpen, (now) => (now ? enter() : leave()), { immediate: true, flush: 'pre' })
  onScopeDispose(leave)
}

/** A dialog with fields begins in the first; a finger would have the keyboard jump up for it. */
function firstField(root: HTMLElement): HTMLElement | undefined {
  if (matchMedia('(pointer: coarse)').matches) return undefined
  const fields = root.querySelectorAll<HTMLElement>(
    '[data-begins-here] :is(input, textarea, [role="combobox"]):not(:disabled)',
  )
  return [...fields].find(isInSight)
}

const isInSight = (element: HTMLElement) => element.getClientRects().length > 0

function onKey(event: KeyboardEvent): void {
  const top = open.at(-1)
  if (!top || event.defaultPrevented) return
  if (event.key === 'Escape') {
    event.preventDefault()
    top.close()
  } else if (event.key === 'Tab' && top.element.value) {
    holdFocus(event, top.element.value)
  }
}

function holdFocus(event: KeyboardEvent, root: HTMLElement): void {
  const stops = [...root.querySelectorAll<HTMLElement>(focusable)].filter(
    (stop) => stop.tabIndex >= 0 && isInSight(stop) && !stop.closest('[inert]'),
  )
  const from = document.activeElement ?? root
  const ahead = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING
  // Rows of a list have the focus without being stops: what counts is a stop behind them.
  if (root.contains(from) && stops.some((stop) => from.compareDocumentPosition(stop) & ahead)) {
    return
  }
  event.preventDefault()
  ;(event.shiftKey ? stops.at(-1) : stops[0])?.focus()
}
