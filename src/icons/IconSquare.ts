/*
 * Fills four L-shaped corners, each 7.2 long and 2.85 thick, at the box's edges.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      d: 'M0 0H7.2V2.85H2.85V7.2H0ZM20 0V7.2H17.15V2.85H12.8V0ZM20 20H12.8V17.15H17.15V12.8H20ZM0 20V12.8H2.85V17.15H7.2V20Z',
    },
  ],
} satisfies IconPicture
