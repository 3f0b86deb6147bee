/*
 * Fills a ring holding a 225-degree pie slice. The inner circle runs against the outer one, which
 * opens the hole under SVG's default nonzero rule.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M1 10A9 9 0 1 1 19 10A9 9 0 1 1 1 10ZM2.7 10A7.3 7.3 0 1 0 17.3 10A7.3 7.3 0 1 0 2.7 10ZM10 10V4.4A5.6 5.6 0 1 1 6.04 13.96Z',
    },
  ],
} satisfies IconPicture
