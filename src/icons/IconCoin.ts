/*
 * Draws a rouble sign in a circle; the sign's lower bar is a separate stretch of the same path.
 */
import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', d: 'M12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2Z', round: true, keepsFill: true },
    {
      kind: 'line',
      d: 'M10 17V7H13A2.75 2.75 0 0 1 13 12.5H8.5M8.5 15H13',
      round: true,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
