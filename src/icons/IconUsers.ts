import type { IconPicture } from './picture'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: 'M2 21c0-3.9 3-6.5 7-6.5s7 2.6 7 6.5', keepsFill: true },
    { kind: 'ownLine', d: 'M9 3a4 4 0 0 1 0 8 4 4 0 0 1 0-8Z', keepsFill: true },
    { kind: 'ownLine', d: 'M16.5 14.6c3.3.5 5.5 2.9 5.5 6.4', keepsFill: true },
    { kind: 'ownLine', d: 'M15.5 3a4 4 0 0 1 0 8', keepsFill: true },
  ],
} satisfies IconPicture
