/*
 * Turns IconArrowRight half round; the shapes are copied, so keepsFill doesn't reach the right
 * arrow.
 */
import type { IconPicture } from './picture'
import arrowRight from './IconArrowRight'

export default {
  width: 20,
  height: 20,
  turn: 180,
  shapes: arrowRight.shapes.map((shape) => ({ ...shape, keepsFill: true })),
} satisfies IconPicture
