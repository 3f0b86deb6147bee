/*
 * Draws a ticked box whose outline breaks off between (16, 3) and (21, 12), where the tick passes
 * out to (22, 4).
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M8 11 11.5 14.5 22 4' },
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      d: 'M21 12V19A2 2 0 0 1 19 21H5A2 2 0 0 1 3 19V5A2 2 0 0 1 5 3H16',
    },
  ],
} satisfies IconPicture
