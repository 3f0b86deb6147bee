/*
 * Draws a door frame left open on the right, with an arrow leaving through it; shaft and head meet
 * at 21,12.
 */
import type { IconPicture } from './picture'

export default {
  color: '#c3d6e0',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', keepsFill: true, d: 'M9 3H5A2 2 0 0 0 3 5V19A2 2 0 0 0 5 21H9' },
    { kind: 'ownLine', keepsFill: true, d: 'M16 7 21 12 16 17' },
    { kind: 'ownLine', keepsFill: true, d: 'M9 12H21' },
  ],
} satisfies IconPicture
