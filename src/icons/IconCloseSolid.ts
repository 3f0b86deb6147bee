/*
 * Draws a circle alone; radius 11 and a stroke of 2 make it 24 units across.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'fixed',
      strokeWidth: 2,
      attrs: { stroke: '#C3D6E0' },
      d: 'M12 1A11 11 0 1 1 12 23A11 11 0 1 1 12 1Z',
    },
  ],
} satisfies IconPicture
