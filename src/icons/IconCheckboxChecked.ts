/*
 * Draws a filled box, with the same outer edge as IconCheckbox, and leaves the tick out of it as a
 * hole.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M5 3H19A2 2 0 0 1 21 5V19A2 2 0 0 1 19 21H5A2 2 0 0 1 3 19V5A2 2 0 0 1 5 3ZM6.29 12.51L9.69 15.91A1 1 0 0 0 11.11 15.91L17.71 9.31A1 1 0 0 0 16.29 7.89L10.4 13.79L7.71 11.09A1 1 0 0 0 6.29 12.51Z',
    },
  ],
} satisfies IconPicture
