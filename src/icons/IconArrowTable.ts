import type { IconPicture } from './picture'
import arrow from './IconArrow'

export default {
  // The chevron hangs out below this flat view box: that sets it lower in its square.
  viewBox: '0 0 24 12',
  shapes: arrow.shapes,
} satisfies IconPicture
