/*
 * Draws an arrow pointing down into an open tray. Shaft and chevron are separate shapes that meet
 * at 12,15, the height at which the tray's sides begin.
 */
import type { IconPicture } from './picture'

export default {
  color: 'var(--font-active)',
  strokeWidth: 2,
  shapes: [
    {
      kind: 'ownLine',
      round: true,
      keepsFill: true,
      d: 'M3 15V19A2 2 0 0 0 5 21H19A2 2 0 0 0 21 19V15',
    },
    { kind: 'ownLine', round: true, keepsFill: true, d: 'M7 10 12 15 17 10' },
    { kind: 'ownLine', round: true, keepsFill: true, d: 'M12 3V15' },
  ],
} satisfies IconPicture
