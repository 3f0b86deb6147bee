/*
 * Draws a tick that spans the whole view box; attrs round the corner where its two strokes meet.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 16 11',
  width: 16,
  height: 11,
  shapes: [
    {
      kind: 'line',
      strokeWidth: 2,
      keepsFill: true,
      attrs: { 'stroke-linejoin': 'round' },
      d: 'M0 6 5 11 16 0',
    },
  ],
} satisfies IconPicture
