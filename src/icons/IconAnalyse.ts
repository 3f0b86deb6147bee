/*
 * Draws a rounded square with three bars left out, standing on a common base at y 15; they run
 * against the outline and so become holes.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M1 5A4 4 0 0 1 5 1H15A4 4 0 0 1 19 5V15A4 4 0 0 1 15 19H5A4 4 0 0 1 1 15ZM5 10V14A1 1 0 0 0 6 15A1 1 0 0 0 7 14V10A1 1 0 0 0 6 9A1 1 0 0 0 5 10ZM9 6V14A1 1 0 0 0 10 15A1 1 0 0 0 11 14V6A1 1 0 0 0 10 5A1 1 0 0 0 9 6ZM13 12.5V14A1 1 0 0 0 14 15A1 1 0 0 0 15 14V12.5A1 1 0 0 0 14 11.5A1 1 0 0 0 13 12.5Z',
    },
  ],
} satisfies IconPicture
