/*
 * Draws a speech bubble with its tail at the lower left; its stroke inherits the colour given for
 * the whole icon.
 */
import type { IconPicture } from './picture'

export default {
  stroke: 'var(--font-color)',
  shapes: [
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      attrs: { stroke: 'inherit' },
      d: 'M2.5 21.5 3.66 15.37A9 9 0 1 1 8.63 20.34Z',
    },
  ],
} satisfies IconPicture
