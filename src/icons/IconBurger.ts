/*
 * Draws a disc with three bars left out; they run the same way round as the disc, so they need
 * evenOdd to be holes.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M10 2A8 8 0 1 1 10 18A8 8 0 1 1 10 2ZM6 6.67H14V8H6ZM6 9.33H14V10.67H6ZM6 12H14V13.33H6Z',
    },
  ],
} satisfies IconPicture
