/*
 * Fills six tiles of 4 by 5 units, three to a row and 1 unit apart.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  color: '#5A81EA',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 4.5h4v5h-4ZM8 4.5h4v5h-4ZM13 4.5h4v5h-4ZM3 10.5h4v5h-4ZM8 10.5h4v5h-4ZM13 10.5h4v5h-4Z',
    },
  ],
} satisfies IconPicture
