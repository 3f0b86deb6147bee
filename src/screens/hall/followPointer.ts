import { within } from '@/domain/hall/geometry'
import { isStill } from '@/screens/shared/hall/usePress'

interface Deeds {
  move: (event: PointerEvent) => void
  /** Comes first at the end, also when the system takes the pointer away: that is no drop. */
  end?: () => void
  drop?: (event: PointerEvent) => void
  press?: () => void
  /** Scrolls while the pointer is at its edge; what is moved goes along. */
  area?: HTMLElement | null
}

/**
 * Follows the mouse or finger that has pressed an element until it lets go, wherever that is. A
 * press that stays in its place moves nothing.
 */
export function followPointer(pressed: PointerEvent, { area, ...on }: Deeds) {
  if (pressed.button !== 0 || !pressed.isPrimary) return
  const element = pressed.currentTarget as HTMLElement
  const start = { x: pressed.clientX, y: pressed.clientY }
  const { signal, end } = whileHeld(on.end)
  let last: PointerEvent | undefined

  element.addEventListener(
    'pointermove',
    (event) => {
      if (!last && isStill(start, event)) return
      const isFirst = !last
      last = event
      if (isFirst && area) scrollAtEdge(area, () => last!, signal)
      on.move(event)
    },
    { signal },
  )
  element.addEventListener(
    'pointerup',
    (event) => {
      end()
      if (last) on.drop?.(event)
      else on.press?.()
    },
    { signal },
  )
  element.addEventListener('lostpointercapture', end, { signal })
  area?.addEventListener('scroll', () => last && on.move(last), { signal })
  element.setPointerCapture(pressed.pointerId)
}

function whileHeld(onEnd?: () => void) {
  const held = new AbortController()
  function end() {
    held.abort()
    onEnd?.()
  }
  return { signal: held.signal, end }
}

/** Pixels from the edge at which it begins, and the most that a frame scrolls. */
const edge = 24
const fastest = 16

function scrollAtEdge(area: HTMLElement, pointer: () => PointerEvent, signal: AbortSignal) {
  const { left, top, right, bottom } = area.getBoundingClientRect()
  const beyond = (at: number, from: number, to: number) =>
    within(Math.min(0, at - from - edge) + Math.max(0, at - to + edge), -fastest, fastest)
  // What comes from elsewhere passes the edge on its way in: the area lies still for it.
  let isIn = area.contains(pointer().target as Node)

  requestAnimationFrame(function scroll() {
    if (signal.aborted) return
    const { clientX, clientY } = pointer()
    const [across, down] = [beyond(clientX, left, right), beyond(clientY, top, bottom)]
    isIn ||= !across && !down
    if (isIn) area.scrollBy(across, down)
    requestAnimationFrame(scroll)
  })
}
