/*
 * Draws the blank receipt from IconReceipt with an upward arrow on it. Moving the sheet by 4,2
 * puts its middle at 12, the arrow's own x, so the arrow needs no transform.
 */
import type { IconPicture } from './picture'
import { sheet } from './IconReceipt'

const ink = { stroke: 'white', 'stroke-opacity': 0.9 }

export default {
  shapes: [
    {
      kind: 'fixed',
      d: sheet,
      strokeWidth: 1.625,
      round: true,
      keepsFill: true,
      attrs: { ...ink, transform: 'translate(4 2)' },
    },
    {
      kind: 'fixed',
      d: 'M12 15.5V7.5M9 10.5 12 7.5 15 10.5',
      strokeWidth: 1.625,
      round: true,
      attrs: ink,
    },
  ],
} satisfies IconPicture
