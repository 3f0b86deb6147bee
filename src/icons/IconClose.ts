/*
 * Draws a cross as one closed outline of twelve corners, filled rather than stroked.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M6.41 5 12 10.59 17.59 5 19 6.41 13.41 12 19 17.59 17.59 19 12 13.41 6.41 19 5 17.59 10.59 12 5 6.41Z',
    },
  ],
} satisfies IconPicture
