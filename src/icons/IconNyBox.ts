/*
 * Fills a gift box with lid and bow. The lid's inner rectangle runs against its edge and leaves it
 * hollow, while the box and both loops are solid.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 11h14v6.5a1 1 0 0 1-1 1H4a1 1 0 0 1-1-1ZM2.5 6h15a.75.75 0 0 1 .75.75v2.75a.75.75 0 0 1-.75.75h-15a.75.75 0 0 1-.75-.75V6.75A.75.75 0 0 1 2.5 6ZM2.75 7v2.25h14.5V7ZM10 6C9.9 3.9 8.6 2.4 7 2.5 5.2 2.6 4.9 4.6 6.4 5.3 7.4 5.8 8.7 6 10 6ZM10 6C10 3.2 11.8 1 14 1 16.5 1 17 3.9 15 5 13.7 5.7 11.8 6 10 6Z',
    },
  ],
} satisfies IconPicture
