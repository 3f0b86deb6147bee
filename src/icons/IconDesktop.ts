import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 32 32',
  width: 32,
  height: 32,
  // One path: separate ones would show darker where they touch.
  shapes: [
    {
      kind: 'ownLine',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.3 },
      d: 'M3 6A2 2 0 0 1 5 4H27A2 2 0 0 1 29 6V20A2 2 0 0 1 27 22H5A2 2 0 0 1 3 20ZM16 22V28M10.5 28H21.5',
    },
  ],
} satisfies IconPicture
