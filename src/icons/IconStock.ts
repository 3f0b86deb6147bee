import type { IconPicture } from './picture'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    {
      kind: 'ownLine',
      d: 'M5 4h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2Z',
      keepsFill: true,
    },
    { kind: 'ownLine', d: 'M3 6 6 2h12l3 4v14a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2Z', keepsFill: true },
    { kind: 'ownLine', d: 'M3 6h18', keepsFill: true },
    { kind: 'ownLine', d: 'M8 10a4 4 0 0 0 8 0', keepsFill: true },
  ],
} satisfies IconPicture
