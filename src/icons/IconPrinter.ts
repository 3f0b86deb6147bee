/*
 * Outlines a printer with paper above and below. The body is open between 7 and 17 at the bottom,
 * so no edge of it crosses the sheet coming out.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'ownLine', d: 'M7 8V3h10v5', strokeWidth: 2, round: true, keepsFill: true },
    {
      kind: 'ownLine',
      d: 'M7 17H5a2 2 0 0 1-2-2v-5a2 2 0 0 1 2-2h14a2 2 0 0 1 2 2v5a2 2 0 0 1-2 2h-2',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
    { kind: 'ownLine', d: 'M7 14h10v7H7Z', strokeWidth: 2, round: true, keepsFill: true },
  ],
} satisfies IconPicture
