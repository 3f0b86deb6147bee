/*
 * Draws a clock as a ring and hands; both hands are one line that bends at the centre, (12, 12).
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'ownLine',
      d: 'M2 12A10 10 0 1 1 22 12A10 10 0 1 1 2 12Z',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
    { kind: 'ownLine', d: 'M12 5.5V12L15.5 14', strokeWidth: 2, round: true, keepsFill: true },
  ],
} satisfies IconPicture
