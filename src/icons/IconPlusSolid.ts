/*
 * Draws a plus inside a circle. Only the arms are marked round; the closed circle has no ends to
 * shape.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', keepsFill: true, d: 'M12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2Z' },
    { kind: 'line', round: true, keepsFill: true, d: 'M7.3 12H16.7' },
    { kind: 'line', round: true, keepsFill: true, d: 'M12 7.3V16.7' },
  ],
} satisfies IconPicture
