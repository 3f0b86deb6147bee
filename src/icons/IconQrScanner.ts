/*
 * Draws IconScan's shapes in a box 25 wide, with a stroke opacity of 0.9 on the left bracket only.
 */
import { bracketAndBars, leftBracket } from './IconScan'
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 24',
  width: 25,
  shapes: [{ ...leftBracket, attrs: { 'stroke-opacity': 0.9 } }, ...bracketAndBars],
} satisfies IconPicture
