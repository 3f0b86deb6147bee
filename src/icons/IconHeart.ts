/*
 * Outlines a heart from two arcs of radius 5.86 that meet in the notch at 12,4.37, closed by
 * straight sides.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    {
      kind: 'ownLine',
      keepsFill: true,
      d: 'M12 20.94 3.72 12.66A5.86 5.86 0 0 1 12 4.37 5.86 5.86 0 0 1 20.28 12.66Z',
    },
  ],
} satisfies IconPicture
