/*
 * Draws a shop front whose window runs against the outline and so stays empty.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 2.5h14V4H3ZM4 5h12l2.5 4v2H17v6.5h-2V11h-3.5v6.5H3V11H1.5V9ZM5 11v4.5h4.5V11Z',
    },
  ],
} satisfies IconPicture
