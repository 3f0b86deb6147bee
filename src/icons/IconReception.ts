/*
 * Outlines an open book. The left page is closed and so draws the spine; the right page stays open
 * there, which keeps the spine from being drawn twice.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'line',
      d: 'M12 6.5C9.8 5 6.8 4.25 3 4.25V17.5c3.8 0 6.8.75 9 2.25Z',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
    {
      kind: 'line',
      d: 'M12 6.5c2.2-1.5 5.2-2.25 9-2.25V17.5c-3.8 0-6.8.75-9 2.25',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
