/*
 * Fills a downward arrow and, 3 units beneath its tip, a base bar.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 18 24',
  shapes: [{ kind: 'paint', d: 'M6 0H12V8.5H18L9 18 0 8.5H6ZM0 21H18V24H0Z' }],
} satisfies IconPicture
