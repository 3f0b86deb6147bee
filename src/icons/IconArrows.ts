/*
 * Draws two arrows in one path, the upper pointing right and the lower left.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  color: '#5A81EA',
  shapes: [
    {
      kind: 'paint',
      d: 'M8 5.95H15V2.8L19 7 15 11.2V8.05H8ZM12 12.45H5V9.3L1 13.5 5 17.7V14.55H12Z',
    },
  ],
} satisfies IconPicture
