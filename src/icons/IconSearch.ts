/*
 * Fills a magnifying glass; the even-odd rule opens the lens, leaving a rim 2 units wide round
 * 6.5,6.5.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 16 16',
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M11.75 10.33 16 14.59 14.59 16 10.33 11.75A6.5 6.5 0 1 1 11.75 10.33ZM6.5 2A4.5 4.5 0 1 1 6.5 11A4.5 4.5 0 1 1 6.5 2Z',
    },
  ],
} satisfies IconPicture
