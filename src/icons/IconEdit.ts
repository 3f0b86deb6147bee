/*
 * Fills a slanted pencil in two pieces, body and end, kept apart by a gap of 0.75 on both axes.
 */
import type { IconPicture } from './picture'

export default {
  color: '#C3D6E0',
  shapes: [
    {
      kind: 'paint',
      d: 'M5.25 18.75V15.85L13.25 7.85 16.15 10.75 8.15 18.75ZM14 7.1L15.63 5.47A0.8 0.8 0 0 1 16.77 5.47L18.53 7.23A0.8 0.8 0 0 1 18.53 8.37L16.9 10Z',
    },
  ],
} satisfies IconPicture
