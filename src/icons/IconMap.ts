/*
 * Outlines a map folded into three panels. The fold lines at 9 and 15 join corners of the outline
 * and must follow them if they move.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    {
      kind: 'line',
      d: 'M3 6.65 9 3.35 15 6.65 21 3.35V17.35L15 20.65 9 17.35 3 20.65Z',
      round: true,
    },
    { kind: 'line', d: 'M9 3.35V17.35', round: true },
    { kind: 'line', d: 'M15 6.65V20.65', round: true },
  ],
} satisfies IconPicture
