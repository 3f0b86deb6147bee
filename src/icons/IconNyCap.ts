/*
 * Fills a drooping cap above a separate rounded brim. The ball at the tip is a large arc of radius
 * 1.6 within the cap's own outline.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 14 14',
  shapes: [
    {
      kind: 'paint',
      d: 'M2 9.5C2.3 5 4.4 1.5 7.6 1.5c2.2 0 3.8 1.2 4.6 3.1a1.6 1.6 0 1 1-1.7.6C10 4.7 9.6 4.5 9.1 4.5 9.9 6 10.4 7.7 10.5 9.5Z',
      evenOdd: true,
    },
    {
      kind: 'paint',
      d: 'M1.75 10.25h9a1.25 1.25 0 0 1 0 2.5h-9a1.25 1.25 0 0 1 0-2.5Z',
      evenOdd: true,
    },
  ],
} satisfies IconPicture
