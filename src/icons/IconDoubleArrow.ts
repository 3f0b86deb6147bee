/*
 * Draws two open chevrons pointing right, the second the same as the first but 9.2 units further
 * along.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', round: true, keepsFill: true, d: 'M3.8 5 10.8 12 3.8 19' },
    { kind: 'line', round: true, keepsFill: true, d: 'M13 5 20 12 13 19' },
  ],
} satisfies IconPicture
