/*
 * Fills a ring 2 units wide, its middle left empty by the even-odd rule.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2ZM12 4A8 8 0 1 1 12 20A8 8 0 1 1 12 4Z',
    },
  ],
} satisfies IconPicture
