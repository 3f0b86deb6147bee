/*
 * Fills a page with two binding tabs and a person cut out of it. Head and shoulders run against
 * the page's outline, which leaves them empty.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M4.5 3.5H5.5V2.25a1 1 0 0 1 2 0V3.5h5V2.25a1 1 0 0 1 2 0V3.5h1a2 2 0 0 1 2 2v11a2 2 0 0 1-2 2h-11a2 2 0 0 1-2-2v-11a2 2 0 0 1 2-2ZM10 6.25a2.25 2.25 0 1 0 0 4.5 2.25 2.25 0 1 0 0 -4.5ZM5.25 15.25a.75.75 0 0 0 .75.75h8a.75.75 0 0 0 .75-.75c0-2-2.05-3.25-4.75-3.25s-4.75 1.25-4.75 3.25Z',
    },
  ],
} satisfies IconPicture
