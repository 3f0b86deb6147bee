/*
 * Moves every shape of IconArrows into an 18 by 15 box; the new attrs replace a shape's own and
 * are not merged.
 */
import type { IconPicture } from './picture'
import arrows from './IconArrows'

export default {
  viewBox: '0 0 18 15',
  width: 18,
  height: 15,
  shapes: arrows.shapes.map((shape) => ({ ...shape, attrs: { transform: 'translate(-1 -2.75)' } })),
} satisfies IconPicture
