/*
 * Draws two arrows, the upper pointing right and the lower left. Each head is a separate shape
 * whose middle point must match the end of its shaft, 20.5,6 and 3.5,18.
 */
import type { IconPicture } from './picture'

export default {
  color: 'var(--font-active)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: 'M3.5 6h17', round: true },
    { kind: 'ownLine', d: 'M16.5 2l4 4-4 4', round: true },
    { kind: 'ownLine', d: 'M20.5 18h-17', round: true },
    { kind: 'ownLine', d: 'M7.5 14l-4 4 4 4', round: true },
  ],
} satisfies IconPicture
