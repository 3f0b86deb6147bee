/*
 * Fills two overlapping square frames. The even-odd rule hollows only the L-shaped rest of each,
 * so the overlap from 8 to 16 stays solid.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M5 3H14A2 2 0 0 1 16 5V8H19A2 2 0 0 1 21 10V19A2 2 0 0 1 19 21H10A2 2 0 0 1 8 19V16H5A2 2 0 0 1 3 14V5A2 2 0 0 1 5 3ZM5 5V14H8V10A2 2 0 0 1 10 8H14V5ZM19 19V10H16V14A2 2 0 0 1 14 16H10V19Z',
    },
  ],
} satisfies IconPicture
