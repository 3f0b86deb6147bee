/*
 * Fills a letter G and a plus sign in one path; the G bends between radii 7 and 4.3 about 7,7.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 24 14',
  color: '#C3D6E0',
  shapes: [
    {
      kind: 'paint',
      d: 'M11.95 2.05A7 7 0 1 0 13.9 5.8H7V8.3H11.1A4.3 4.3 0 1 1 10.04 3.96ZM18.95 1H21.05V3.95H24V6.05H21.05V9H18.95V6.05H16V3.95H18.95Z',
    },
  ],
} satisfies IconPicture
