/*
 * Draws a calendar in one path. The inner field runs against the outline and is empty; the six
 * days run with the outline again and are filled. Notches keep a unit free beside each ring.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 18 18',
  width: 18,
  height: 20,
  shapes: [
    {
      kind: 'paint',
      d: 'M0 4A2 2 0 0 1 2 2H3V2.9A2 2 0 0 0 7 2.9V2H11V2.9A2 2 0 0 0 15 2.9V2H16A2 2 0 0 1 18 4V16A2 2 0 0 1 16 18H2A2 2 0 0 1 0 16ZM4 1A1 1 0 0 1 6 1V2.9A1 1 0 0 1 4 2.9ZM12 1A1 1 0 0 1 14 1V2.9A1 1 0 0 1 12 2.9ZM2 7V15.5A0.5 0.5 0 0 0 2.5 16H15.5A0.5 0.5 0 0 0 16 15.5V7A0.5 0.5 0 0 0 15.5 6.5H2.5A0.5 0.5 0 0 0 2 7ZM4 8H6V10H4ZM8 8H10V10H8ZM12 8H14V10H12ZM4 12H6V14H4ZM8 12H10V14H8ZM12 12H14V14H12Z',
    },
  ],
} satisfies IconPicture
