/*
 * Draws an empty box with a frame 2 units thick, which IconCheckboxIndeterminate builds on.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M5 3H19A2 2 0 0 1 21 5V19A2 2 0 0 1 19 21H5A2 2 0 0 1 3 19V5A2 2 0 0 1 5 3ZM5 5V19H19V5Z',
    },
  ],
} satisfies IconPicture
