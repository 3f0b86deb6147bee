/*
 * Fills a plus with arms 1.4 thick and 8.6 long, its outer corners rounded by 0.2, in a picture
 * whose opacity is set to 0.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 9 10',
  width: 9,
  height: 10,
  opacity: 0,
  shapes: [
    {
      kind: 'paint',
      d: 'M3.8 0.9A0.2 0.2 0 0 1 4 0.7H5A0.2 0.2 0 0 1 5.2 0.9V4.3H8.6A0.2 0.2 0 0 1 8.8 4.5V5.5A0.2 0.2 0 0 1 8.6 5.7H5.2V9.1A0.2 0.2 0 0 1 5 9.3H4A0.2 0.2 0 0 1 3.8 9.1V5.7H0.4A0.2 0.2 0 0 1 0.2 5.5V4.5A0.2 0.2 0 0 1 0.4 4.3H3.8Z',
    },
  ],
} satisfies IconPicture
