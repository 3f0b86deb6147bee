/*
 * Draws a percent sign. The circles, centred on 5.5,5.5 and 16.5,16.5, mirror each other through
 * 11,11, the middle of the 22-unit box.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 22 22',
  width: 22,
  height: 22,
  shapes: [
    { kind: 'line', d: 'M18 4 4 18', strokeWidth: 2, round: true },
    {
      kind: 'line',
      d: 'M3 5.5A2.5 2.5 0 1 1 8 5.5A2.5 2.5 0 1 1 3 5.5Z',
      strokeWidth: 2,
      round: true,
    },
    {
      kind: 'line',
      d: 'M14 16.5A2.5 2.5 0 1 1 19 16.5A2.5 2.5 0 1 1 14 16.5Z',
      strokeWidth: 2,
      round: true,
    },
  ],
} satisfies IconPicture
