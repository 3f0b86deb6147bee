/*
 * Draws a closed padlock from two lines; the shackle starts and ends at y 10, on the top edge of
 * the body.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'line',
      d: 'M7 10h10a2 2 0 0 1 2 2v7a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2v-7a2 2 0 0 1 2-2Z',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
    { kind: 'line', d: 'M8 10V7a4 4 0 0 1 8 0v3', strokeWidth: 2, round: true, keepsFill: true },
  ],
} satisfies IconPicture
