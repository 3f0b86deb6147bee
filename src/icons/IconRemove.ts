/*
 * Draws a cross inside a circle of radius 10; its strokes swap the same two numbers, 8.65 and
 * 15.35.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', keepsFill: true, d: 'M12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2Z' },
    { kind: 'line', round: true, d: 'M8.65 8.65 15.35 15.35' },
    { kind: 'line', round: true, d: 'M15.35 8.65 8.65 15.35' },
  ],
} satisfies IconPicture
