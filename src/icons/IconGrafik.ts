/*
 * Draws a calendar page with two binding pegs and a header line. The right-hand peg states its
 * stroke itself, with the same var(--primary) that the picture has as its colour.
 */
import type { IconPicture } from './picture'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    {
      kind: 'ownLine',
      d: 'M3 7A3 3 0 0 1 6 4H18A3 3 0 0 1 21 7V19A3 3 0 0 1 18 22H6A3 3 0 0 1 3 19Z',
      round: true,
      keepsFill: true,
    },
    { kind: 'ownLine', d: 'M8 2V6', round: true },
    { kind: 'ownLine', d: 'M16 2V6', round: true, attrs: { stroke: 'var(--primary)' } },
    { kind: 'ownLine', d: 'M3 10H21', round: true },
  ],
} satisfies IconPicture
