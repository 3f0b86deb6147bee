/*
 * Draws a cup with three short lines above it, 4 units apart; the handle starts and ends at x 17,
 * on the cup's right side.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', d: 'M17 11h1a3 3 0 0 1 0 6h-1', round: true, keepsFill: true },
    { kind: 'line', d: 'M3 9h14v8a4 4 0 0 1-4 4H7a4 4 0 0 1-4-4Z', round: true, keepsFill: true },
    { kind: 'line', d: 'M6 3v2', round: true, keepsFill: true },
    { kind: 'line', d: 'M10 3v2', round: true, keepsFill: true },
    { kind: 'line', d: 'M14 3v2', round: true },
  ],
} satisfies IconPicture
