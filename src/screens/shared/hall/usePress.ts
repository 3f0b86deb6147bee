import type { Point } from '@/domain/hall/records'

/** A pointer that strays further than these pixels while it is down moves something. */
const stillness = 5

export const isStill = (from: Point, { clientX, clientY }: { clientX: number; clientY: number }) =>
  Math.hypot(clientX - from.x, clientY - from.y) <= stillness

/**
 * Presses by mouse, finger or keyboard, however long, but no swipes. `v-on` takes the listeners; the
 * same ones may serve many elements.
 */
export function usePress(choose: (pressed: HTMLElement) => void) {
  let start: Point | undefined
  const tell = (event: Event) => choose(event.currentTarget as HTMLElement)

  return {
    pointerdown({ clientX, clientY }: PointerEvent) {
      start = { x: clientX, y: clientY }
    },
    pointermove(event: PointerEvent) {
      if (start && !isStill(start, event)) start = undefined
    },
    click(event: MouseEvent) {
      // A keyboard's click counts none.
      if (!event.detail || start) tell(event)
    },
    /** A long touch gives no click, and a short one's would meet what has taken the plan's place. */
    touchend(event: TouchEvent) {
      if (!event.cancelable) return
      event.preventDefault()
      if (start) tell(event)
    },
    /** Else a long touch ends in the browser's menu. */
    contextmenu(event: Event) {
      event.preventDefault()
    },
  }
}
