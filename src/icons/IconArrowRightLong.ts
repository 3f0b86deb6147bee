/*
 * Draws a long arrow to the right with a fill of its own; width and height equal the view box, so
 * a unit is a pixel.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 46 16',
  width: 46,
  height: 16,
  style: { cursor: 'auto' },
  shapes: [
    {
      kind: 'fixed',
      keepsFill: true,
      keepsStroke: true,
      attrs: { fill: '#C3D6E0' },
      d: 'M.7 7H42.29L37.64 2.36A1 1 0 0 1 39.06.94L45.41 7.29A1 1 0 0 1 45.41 8.71L39.06 15.06A1 1 0 0 1 37.64 13.64L42.29 9H.7Z',
    },
  ],
} satisfies IconPicture
