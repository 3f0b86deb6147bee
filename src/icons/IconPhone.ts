/*
 * Outlines a telephone handset in a stroke colour of its own. The arcs of radius 13 and 16 form
 * the inner and outer curve of the grip.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'line',
      strokeWidth: 2,
      round: true,
      attrs: { stroke: '#5A81EA' },
      d: 'M5 3H8.3A1.5 1.5 0 0 1 9.8 4.2L10.4 7.4A1.5 1.5 0 0 1 9.95 8.7L8 10.6A13 13 0 0 0 13.4 16L15.3 14.05A1.5 1.5 0 0 1 16.6 13.6L19.8 14.2A1.5 1.5 0 0 1 21 15.7V19A2 2 0 0 1 19 21A16 16 0 0 1 3 5A2 2 0 0 1 5 3Z',
    },
  ],
} satisfies IconPicture
