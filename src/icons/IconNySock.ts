/*
 * Fills a stocking. The cuff's inner rectangle runs against its edge and stays empty; the solid
 * foot starts 0.75 below the cuff.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M7.5 1.5h9a1 1 0 0 1 1 1v2.75a1 1 0 0 1-1 1h-9a1 1 0 0 1-1-1V2.5a1 1 0 0 1 1-1ZM7.5 2.5v2.75h9V2.5ZM7.75 7h8.5v5c0 1.6-.7 2.9-2 3.85l-3.1 2.25c-2.4 1.75-5.7 1.4-7.1-.6-1.4-2-.8-4.6 1.4-5.9L7 10.7c.5-.3.75-.75.75-1.3Z',
    },
  ],
} satisfies IconPicture
