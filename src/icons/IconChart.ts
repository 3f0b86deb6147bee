/*
 * Draws a zigzag graph above two axes. Both are filled outlines about 2 units thick, so their
 * thickness lies in the path itself.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 25',
  shapes: [
    {
      kind: 'paint',
      d: 'M4.5 3.5V20.5H21.5A1 1 0 0 1 21.5 22.5H3.5A1 1 0 0 1 2.5 21.5V3.5A1 1 0 0 1 4.5 3.5ZM6.73 15.87L11.23 10.37A1 1 0 0 1 12.65 10.24L15.37 12.57L20.72 5.88A1 1 0 0 1 22.28 7.12L16.28 14.62A1 1 0 0 1 14.85 14.76L12.13 12.43L8.27 17.13A1 1 0 0 1 6.73 15.87Z',
    },
  ],
} satisfies IconPicture
