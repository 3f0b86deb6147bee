/*
 * Fills a downward triangle that spans its whole 10 by 5 box.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 10 5',
  shapes: [{ kind: 'paint', d: 'M0 0H10L5 5Z' }],
} satisfies IconPicture
