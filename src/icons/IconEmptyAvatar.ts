/*
 * Sets a head and shoulders on a white disc. The disc has to come first, because SVG paints later
 * shapes over earlier ones.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'fixed', tag: 'circle', attrs: { cx: 12, cy: 12, r: 12, fill: 'white' } },
    {
      kind: 'fixed',
      d: 'M12 5.5a3.25 3.25 0 1 1 0 6.5 3.25 3.25 0 1 1 0 -6.5ZM5.75 17.25c0-2.5 2.75-4 6.25-4s6.25 1.5 6.25 4A1.25 1.25 0 0 1 17 18.5H7a1.25 1.25 0 0 1-1.25-1.25Z',
      attrs: { fill: '#546E7A' },
    },
  ],
} satisfies IconPicture
