import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', d: 'M8.75 15.25 15.25 8.75', strokeWidth: 1.5, round: true, keepsFill: true },
    { kind: 'line', d: 'M9 9H9.01', strokeWidth: 2.75, round: true, keepsFill: true },
    { kind: 'line', d: 'M15 15H15.01', strokeWidth: 2.75, round: true, keepsFill: true },
    {
      kind: 'line',
      d: 'M3 12A9 9 0 1 1 21 12A9 9 0 1 1 3 12Z',
      strokeWidth: 2,
      round: true,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
