/*
 * Draws a fork and a knife as two closed outlines in one path, both ending at y 19.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 1h1.25v5.5H5.5V1h1.25v5.5H8V1h1.25v6.5a3 3 0 0 1-2.13 2.87V19h-2v-8.63A3 3 0 0 1 3 7.5ZM16.75 1v18h-2v-7h-2.5V5.5a4.5 4.5 0 0 1 4.5-4.5Z',
    },
  ],
} satisfies IconPicture
