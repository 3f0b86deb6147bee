/*
 * Draws an exclamation mark in a circle. The last line is just 0.005 units long: its round ends
 * are what shows as the dot.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 16.67 16.67',
  width: 16.67,
  height: 16.67,
  shapes: [
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      d: 'M8.34 1A7.34 7.34 0 1 1 8.34 15.67A7.34 7.34 0 1 1 8.34 1Z',
    },
    { kind: 'line', strokeWidth: 2, round: true, d: 'M8.335 5V8.3' },
    { kind: 'line', strokeWidth: 2, round: true, d: 'M8.335 11.7H8.34' },
  ],
} satisfies IconPicture
