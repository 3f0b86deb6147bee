/*
 * Turns the downward chevron of IconArrow by -90 degrees, so that it points right.
 */
import type { IconPicture } from './picture'
import arrow from './IconArrow'

export default { turn: -90, shapes: arrow.shapes } satisfies IconPicture
