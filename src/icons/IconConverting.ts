/*
 * Draws two opposed arrows turning round 12,12. Each arc of radius 9 runs straight on into the
 * corner of its arrowhead, at 1,10 and 23,14, so head and arc have to move together.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M1 4V10H7' },
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M23 20V14H17' },
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      d: 'M20.46 8.92A9 9 0 0 0 5.83 5.45L1 10M3.54 15.08A9 9 0 0 0 18.17 18.55L23 14',
    },
  ],
} satisfies IconPicture
