/*
 * Fills a slanted price tag. The eyelet and the heart run against the tag's outline, so both are
 * cut out without the even-odd rule.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M2 2h7.6a1.5 1.5 0 0 1 1.06.44l6.3 6.3c2.9 2.9 1.3 4.8-1.1 7.1s-4.2 4-7.1 1.1l-6.3-6.3A1.5 1.5 0 0 1 2 9.6ZM5 3.85a1.15 1.15 0 1 0 0 2.3 1.15 1.15 0 1 0 0 -2.3ZM10.85 14l2.69-2.69a1.9 1.9 0 0 0-2.69-2.69 1.9 1.9 0 0 0-2.69 2.69Z',
    },
  ],
} satisfies IconPicture
