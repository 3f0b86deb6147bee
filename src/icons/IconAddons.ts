/*
 * Draws three bars in one path, the middle one 5 units high, the others 2.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [{ kind: 'paint', d: 'M2.5 4h15v2h-15ZM2.5 7.5h15v5h-15ZM2.5 14h15v2h-15Z' }],
} satisfies IconPicture
