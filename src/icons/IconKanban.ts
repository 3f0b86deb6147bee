/*
 * Fills a ring 2 units wide with three rounded bars inside. Only the ring needs the even-odd rule,
 * so the bars form a shape of their own.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M12 0A12 12 0 1 1 12 24A12 12 0 1 1 12 0ZM12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2Z',
    },
    {
      kind: 'paint',
      d: 'M8 7H16A1 1 0 0 1 16 9H8A1 1 0 0 1 8 7ZM8 11H16A1 1 0 0 1 16 13H8A1 1 0 0 1 8 11ZM8 15H16A1 1 0 0 1 16 17H8A1 1 0 0 1 8 15Z',
    },
  ],
} satisfies IconPicture
