/*
 * Draws a bin in one path, with a gap of one unit between lid and body.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 13 16',
  width: 13,
  height: 16,
  shapes: [
    {
      kind: 'paint',
      d: 'M4.6 0H8.4L9.4 1H13V3H0V1H3.6ZM1 4H12V14A2 2 0 0 1 10 16H3A2 2 0 0 1 1 14Z',
    },
  ],
} satisfies IconPicture
