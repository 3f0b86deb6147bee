/*
 * Fills a rounded bar, 8.6 by 1.4 units, in a picture whose opacity is set to 0.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 9 2',
  width: 9,
  height: 2,
  opacity: 0,
  shapes: [
    {
      kind: 'paint',
      d: 'M0.2 0.5A0.2 0.2 0 0 1 0.4 0.3H8.6A0.2 0.2 0 0 1 8.8 0.5V1.5A0.2 0.2 0 0 1 8.6 1.7H0.4A0.2 0.2 0 0 1 0.2 1.5Z',
    },
  ],
} satisfies IconPicture
