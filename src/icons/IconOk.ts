/*
 * Fills a ring and a tick with rounded ends. Under the even-odd rule the tick is painted because
 * it lies wholly inside the ring's hole.
 */
import type { IconPicture } from './picture'

export default {
  color: '#81C784',
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M12 0A12 12 0 1 1 12 24A12 12 0 1 1 12 0ZM12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2ZM6.29 12.71L9.79 16.21A1 1 0 0 0 11.21 16.21L17.91 9.51A1 1 0 0 0 16.49 8.09L10.5 14.09L7.71 11.29A1 1 0 0 0 6.29 12.71Z',
    },
  ],
} satisfies IconPicture
