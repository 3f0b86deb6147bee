/*
 * Fills a circle that touches all four sides of its 8-unit box.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 8 8',
  shapes: [{ kind: 'paint', tag: 'circle', attrs: { cx: 4, cy: 4, r: 4 } }],
} satisfies IconPicture
