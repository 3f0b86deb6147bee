import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 32 33',
  color: '#FFCB6B',
  hoverColor: '#FFCB6B',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: 'M11.5 21 20.5 12', round: true, keepsFill: true },
    {
      kind: 'ownLine',
      d: 'M10.25 12.5A1.75 1.75 0 1 1 13.75 12.5A1.75 1.75 0 1 1 10.25 12.5Z',
      round: true,
      keepsFill: true,
    },
    {
      kind: 'ownLine',
      d: 'M18.25 20.5A1.75 1.75 0 1 1 21.75 20.5A1.75 1.75 0 1 1 18.25 20.5Z',
      round: true,
      keepsFill: true,
    },
    {
      kind: 'ownLine',
      d: 'M4 16.5A12 12 0 1 1 28 16.5A12 12 0 1 1 4 16.5Z',
      round: true,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
