/*
 * Draws four corner brackets in a single path, with arms 6 units long.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', d: 'M3 9V3H9M15 3H21V9M21 15V21H15M9 21H3V15', round: true, keepsFill: true },
  ],
} satisfies IconPicture
