/*
 * Fills a ring and a letter i in one path; the even-odd rule empties the ring and paints dot and
 * stem again.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M12 0A12 12 0 1 1 12 24A12 12 0 1 1 12 0ZM12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2ZM12 5.9A1.3 1.3 0 1 1 12 8.5A1.3 1.3 0 1 1 12 5.9ZM11 10.5H13V17.5H11Z',
    },
  ],
} satisfies IconPicture
