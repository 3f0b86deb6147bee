/*
 * Fills the letter f as one closed outline that reaches the top and bottom of its 10 by 18 box.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 10 18',
  color: '#C3D6E0',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 18V10.1H0V6.8H3V4.5C3 1.6 4.7 0 7.4 0 8.5 0 9.4.1 10 .2V3.1H8.2C7 3.1 6.5 3.7 6.5 4.7V6.8H9.9L9.4 10.1H6.5V18Z',
    },
  ],
} satisfies IconPicture
