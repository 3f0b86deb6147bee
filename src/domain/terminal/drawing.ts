import { useTimeoutFn } from '@vueuse/core'
import type { FloorUpdate } from './picture'

/**
 * Drawing a whole floor takes a slow till several frames, and shows nothing new of what was
 * pressed: while one press follows the other it waits until the finger rests.
 */
export function makeDrawing(takeAnswer: (update: FloorUpdate) => void) {
  const rest = useTimeoutFn(draw, 250, { immediate: false })
  let isHurried = false
  let undrawn: FloorUpdate | undefined
  const untilPicture: (() => void)[] = []

  function draw() {
    const update = undrawn
    undrawn = undefined
    if (update) takeAnswer(update)
    // A picture of a cafe that has been left isn't taken in.
    makeRoom()
  }

  /** A picture comes in: from now on it shows what has been booked of the pressed pieces. */
  function makeRoom() {
    for (const end of untilPicture.splice(0)) end()
  }

  return {
    draw,
    makeRoom,
    press() {
      isHurried = rest.isPending.value
      rest.start()
    },
    /** Draws it in its time; what it shows of the presses makes room for it then. */
    show({ data, printSellingId = [] }: FloorUpdate, end: () => void) {
      untilPicture.push(end)
      undrawn = { data, printSellingId: [undrawn?.printSellingId ?? [], printSellingId].flat() }
      if (!isHurried || !rest.isPending.value) draw()
    },
    untilDrawn: () => undrawn && new Promise<void>((resolve) => void untilPicture.push(resolve)),
  }
}
