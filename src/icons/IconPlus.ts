/*
 * Makes a plus from two 20-unit lines that cross at 12,12.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'paint', d: 'M2 12H22' },
    { kind: 'paint', d: 'M12 2V22' },
  ],
} satisfies IconPicture
