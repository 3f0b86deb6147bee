/*
 * Outlines an envelope in a stroke colour set on both shapes, so a new colour has to go into each.
 * The flap's fold is an open line dipping to 12,12.7.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'fixed',
      strokeWidth: 2,
      round: true,
      attrs: { stroke: '#5A81EA' },
      d: 'M2 6A2 2 0 0 1 4 4H20A2 2 0 0 1 22 6V18A2 2 0 0 1 20 20H4A2 2 0 0 1 2 18Z',
    },
    {
      kind: 'fixed',
      strokeWidth: 2,
      round: true,
      attrs: { stroke: '#5A81EA' },
      d: 'M2.6 5 12 12.7 21.4 5',
    },
  ],
} satisfies IconPicture
