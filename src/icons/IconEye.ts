/*
 * Draws an almond-shaped outline round a circle of radius 3.5. Each S command mirrors the control
 * point before it, so 8,4 becomes 16,4 and the lids stay even.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    {
      kind: 'line',
      d: 'M1.5 12C4.5 6.5 8 4 12 4S19.5 6.5 22.5 12C19.5 17.5 16 20 12 20S4.5 17.5 1.5 12Z',
      round: true,
      keepsFill: true,
    },
    {
      kind: 'line',
      d: 'M12 8.5A3.5 3.5 0 1 1 12 15.5A3.5 3.5 0 1 1 12 8.5Z',
      round: true,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
