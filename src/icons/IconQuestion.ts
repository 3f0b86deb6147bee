import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 14 14',
  shapes: [
    {
      kind: 'line',
      strokeWidth: 1.2,
      keepsFill: true,
      d: 'M7 0.6A6.4 6.4 0 1 1 7 13.4A6.4 6.4 0 1 1 7 0.6Z',
    },
    {
      kind: 'line',
      strokeWidth: 1.3,
      round: true,
      keepsFill: true,
      d: 'M5.2 5.5A1.8 1.8 0 1 1 7.8 7.15C7.3 7.4 7 7.7 7 8.2',
    },
    { kind: 'line', strokeWidth: 1.4, round: true, d: 'M7 10.2H7.01' },
  ],
} satisfies IconPicture
