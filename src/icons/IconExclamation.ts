/*
 * Fills a ring with an exclamation mark in one path. Under the even-odd rule the second circle
 * opens a hole, and the bar and dot inside it are painted again.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 16 16',
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M8 0.67A7.33 7.33 0 1 1 8 15.33A7.33 7.33 0 1 1 8 0.67ZM8 2A6 6 0 1 1 8 14A6 6 0 1 1 8 2ZM7.33 4.8A.67 .67 0 0 1 8.67 4.8V8.4A.67 .67 0 0 1 7.33 8.4ZM8 10.25A0.85 0.85 0 1 1 8 11.95A0.85 0.85 0 1 1 8 10.25Z',
    },
  ],
} satisfies IconPicture
