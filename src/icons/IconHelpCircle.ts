import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 32 32',
  width: 32,
  height: 32,
  shapes: [
    {
      kind: 'ownLine',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.3 },
      d: 'M16 3A13 13 0 1 1 16 29A13 13 0 1 1 16 3Z',
    },
    {
      kind: 'ownLine',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.3 },
      d: 'M12.1 12.4A3.9 3.9 0 1 1 17.65 16.13C16.6 16.6 16 17.2 16 18.4',
    },
    {
      kind: 'ownLine',
      strokeWidth: 2,
      round: true,
      attrs: { 'stroke-opacity': 0.3 },
      d: 'M16 22.3H16.01',
    },
  ],
} satisfies IconPicture
