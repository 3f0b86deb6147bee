import type { IconPicture } from './picture'

// The square is as high as it is wide and so reaches past the view box: in a square box it fills
// the whole of it. The letter lies beneath and shows through the square, a little larger than the
// gap, so that no seam shines through.
export default {
  viewBox: '0 0 36 19',
  color: 'var(--primary)',
  shapes: [
    {
      kind: 'fixed',
      d: 'M10.9 2.1H25.1V6.7H20.7V17.4H15.3V6.7H10.9Z',
      keepsStroke: true,
      attrs: { fill: 'white', 'fill-opacity': 0.9 },
    },
    {
      kind: 'paint',
      d: 'M0 1.5A10 10 0 0 1 10 -8.5H26A10 10 0 0 1 36 1.5V17.5A10 10 0 0 1 26 27.5H10A10 10 0 0 1 0 17.5ZM11.2 2.4V6.4H15.6V17.1H20.4V6.4H24.8V2.4Z',
      keepsFill: true,
    },
  ],
} satisfies IconPicture
