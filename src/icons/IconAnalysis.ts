/*
 * Draws three upright lines from a common base at y 20, 6, 16 and 11 units high.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', d: 'M6 20V14', strokeWidth: 2, round: true },
    { kind: 'line', d: 'M12 20V4', strokeWidth: 2, round: true },
    { kind: 'line', d: 'M18 20V9', strokeWidth: 2, round: true },
  ],
} satisfies IconPicture
