/*
 * Fills a disc with an envelope cut out by the even-odd rule. Flap and body are separate holes, so
 * the crease between them stays painted.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      attrs: { 'clip-path': 'view-box' },
      d: 'M12 0A12 12 0 1 1 12 24A12 12 0 1 1 12 0ZM6.3 7.3H17.7L12 11.9ZM5.5 8.4 12 13.6 18.5 8.4V16.7H5.5Z',
    },
  ],
} satisfies IconPicture
