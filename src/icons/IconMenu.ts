/*
 * Draws four rounded squares in a grid of two by two.
 */
import type { IconPicture } from './picture'

/**
 * Along either axis the 22 units split into 3 + 6 + 4 + 6 + 3. The 2-unit stroke takes 1 from each
 * side, so the visible gap between squares is 2, not 4.
 */
export default {
  viewBox: '0 0 22 22',
  width: 22,
  height: 22,
  strokeWidth: 2,
  shapes: [
    {
      kind: 'line',
      round: true,
      d: 'M3 3.67A0.67 0.67 0 0 1 3.67 3H8.33A0.67 0.67 0 0 1 9 3.67V8.33A0.67 0.67 0 0 1 8.33 9H3.67A0.67 0.67 0 0 1 3 8.33Z',
    },
    {
      kind: 'line',
      round: true,
      d: 'M13 3.67A0.67 0.67 0 0 1 13.67 3H18.33A0.67 0.67 0 0 1 19 3.67V8.33A0.67 0.67 0 0 1 18.33 9H13.67A0.67 0.67 0 0 1 13 8.33Z',
    },
    {
      kind: 'line',
      round: true,
      d: 'M3 13.67A0.67 0.67 0 0 1 3.67 13H8.33A0.67 0.67 0 0 1 9 13.67V18.33A0.67 0.67 0 0 1 8.33 19H3.67A0.67 0.67 0 0 1 3 18.33Z',
    },
    {
      kind: 'line',
      round: true,
      d: 'M13 13.67A0.67 0.67 0 0 1 13.67 13H18.33A0.67 0.67 0 0 1 19 13.67V18.33A0.67 0.67 0 0 1 18.33 19H13.67A0.67 0.67 0 0 1 13 18.33Z',
    },
  ],
} satisfies IconPicture
