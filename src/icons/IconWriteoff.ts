import type { IconPicture } from './picture'

export default {
  // Its fine gaps close at other sizes.
  style: { width: '24px', height: '24px' },
  shapes: [
    {
      kind: 'ownLine',
      d: 'M6 2h12l3 4v11M3 7v13a2 2 0 0 0 2 2h13',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      keepsStroke: true,
    },
    {
      kind: 'ownLine',
      d: 'M10 6h11',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      keepsStroke: true,
    },
    {
      kind: 'ownLine',
      d: 'M1 1l22 22',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
      keepsStroke: true,
    },
  ],
} satisfies IconPicture
