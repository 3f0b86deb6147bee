/*
 * Fills two busts as bands about 1 unit wide. The right one's shoulder starts only at 9.38, so
 * that it does not run across the left one.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 17 10',
  width: 17,
  height: 10,
  opacity: 0,
  shapes: [
    {
      kind: 'paint',
      d: 'M5 0a2.5 2.5 0 1 1 0 5 2.5 2.5 0 1 1 0 -5ZM5 1a1.5 1.5 0 1 0 0 3 1.5 1.5 0 1 0 0 -3ZM0 10a5 4 0 0 1 10 0H9a4 3 0 0 0-8 0Z',
    },
    {
      kind: 'paint',
      d: 'M12 0a2.5 2.5 0 1 1 0 5 2.5 2.5 0 1 1 0 -5ZM12 1a1.5 1.5 0 1 0 0 3 1.5 1.5 0 1 0 0 -3ZM9.38 6.59A5 4 0 0 1 17 10h-1A4 3 0 0 0 10.09 7.36Z',
    },
  ],
} satisfies IconPicture
