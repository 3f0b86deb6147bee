/*
 * Outlines a funnel whose neck, 5 units wide, ends in a slanted cut.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      d: 'M1 1H21L13.5 10.2V19L8.5 16.5V10.2Z',
    },
  ],
} satisfies IconPicture
