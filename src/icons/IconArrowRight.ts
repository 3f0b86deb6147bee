/*
 * Draws a shaft and a head that meet at (19, 12); IconArrowLeft reuses both.
 */
import type { IconPicture } from './picture'

export default {
  width: 20,
  height: 20,
  shapes: [
    { kind: 'line', strokeWidth: 2, d: 'M5 12H19' },
    { kind: 'line', strokeWidth: 2, d: 'M12 5 19 12 12 19' },
  ],
} satisfies IconPicture
