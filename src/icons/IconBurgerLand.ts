/*
 * Draws three level lines, 6 units apart, as line elements: their ends stand in attrs, and there
 * is no path to give.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 13',
  strokeWidth: 2,
  shapes: [
    { kind: 'paint', tag: 'line', attrs: { x1: 0, y1: 0.5, x2: 20, y2: 0.5 } },
    { kind: 'paint', tag: 'line', attrs: { x1: 0, y1: 6.5, x2: 20, y2: 6.5 } },
    { kind: 'paint', tag: 'line', attrs: { x1: 0, y1: 12.5, x2: 20, y2: 12.5 } },
  ],
} satisfies IconPicture
