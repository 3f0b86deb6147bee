import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 25',
  width: 25,
  height: 25,
  shapes: [
    {
      kind: 'line',
      d: 'M2 21.5c0-3.9 3.3-6.5 7.5-6.5s7.5 2.6 7.5 6.5',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.9 },
    },
    {
      kind: 'line',
      d: 'M9.5 3.5a4 4 0 0 1 0 8 4 4 0 0 1 0-8Z',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.9 },
    },
    {
      kind: 'line',
      d: 'M20.5 7.5v6',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.9 },
    },
    {
      kind: 'line',
      d: 'M17.5 10.5h6',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.9 },
    },
  ],
} satisfies IconPicture
