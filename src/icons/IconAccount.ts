/*
 * Draws a person left out of a rounded square: head and shoulders run against the outline, which
 * makes them holes.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M4.5 2h11A2.5 2.5 0 0 1 18 4.5v11a2.5 2.5 0 0 1-2.5 2.5h-11A2.5 2.5 0 0 1 2 15.5v-11A2.5 2.5 0 0 1 4.5 2ZM10 5a2.5 2.5 0 1 0 0 5 2.5 2.5 0 1 0 0 -5ZM4.75 14.75a.75.75 0 0 0 .75.75h9a.75.75 0 0 0 .75-.75c0-2.2-2.3-3.5-5.25-3.5s-5.25 1.3-5.25 3.5Z',
    },
  ],
} satisfies IconPicture
