/*
 * Fills a ruble sign in a colour of its own; the bowl's opening runs against the outline and stays
 * empty.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'fixed',
      d: 'M2 0H6.3A3.7 3.7 0 0 1 6.3 7.4H3.8V8.2H7V9.6H3.8V11H2V9.6H0V8.2H2V7.4H0V5.8H2ZM3.8 1.6V5.8H6.2A2.1 2.1 0 0 0 6.2 1.6Z',
      attrs: { fill: '#C3D6E0', 'fill-opacity': 0.6 },
    },
  ],
} satisfies IconPicture
