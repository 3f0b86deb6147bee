/*
 * Fills a folder whose inner contour runs against the outer one, leaving the middle hollow.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M4 3h6l2 2h8a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2ZM4 5v14h16V7h-8.83l-2-2Z',
    },
  ],
} satisfies IconPicture
