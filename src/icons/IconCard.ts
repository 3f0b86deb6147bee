/*
 * Draws a bank card: a rounded outline and a stripe at y 9 that reaches from edge to edge.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'line',
      d: 'M1 7A3 3 0 0 1 4 4H20A3 3 0 0 1 23 7V17A3 3 0 0 1 20 20H4A3 3 0 0 1 1 17Z',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
    { kind: 'line', d: 'M1 9H23', strokeWidth: 2, round: true },
  ],
} satisfies IconPicture
