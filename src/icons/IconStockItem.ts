import type { IconPicture } from './picture'

export default {
  color: '#fff',
  shapes: [
    {
      kind: 'ownLine',
      d: 'M1 6.5h16V15a4 4 0 0 1-4 4H5a4 4 0 0 1-4-4Z',
      strokeWidth: 2,
      round: true,
    },
    { kind: 'ownLine', d: 'M17 8.5a4 4 0 0 1 0 8', strokeWidth: 2, round: true },
    { kind: 'ownLine', d: 'M5 1v2.5', strokeWidth: 2, round: true },
    { kind: 'ownLine', d: 'M9 1v2.5', strokeWidth: 2, round: true },
    { kind: 'ownLine', d: 'M13 1v2.5', strokeWidth: 2, round: true },
  ],
} satisfies IconPicture
