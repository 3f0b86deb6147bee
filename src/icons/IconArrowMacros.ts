/*
 * Draws a long arrow to the left, which takes up only the upper 25.1 of the view box's 56 units.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 152 56',
  width: 152,
  height: 26,
  color: '#232E33',
  shapes: [{ kind: 'paint', evenOdd: true, d: 'M0 12.55 21.75 0V25.1ZM22 .05H152V25.05H22Z' }],
} satisfies IconPicture
