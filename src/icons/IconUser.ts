import type { IconPicture } from './picture'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: 'M4 21c0-3.9 3.5-6.5 8-6.5s8 2.6 8 6.5', round: true, keepsFill: true },
    { kind: 'ownLine', d: 'M12 3a4 4 0 0 1 0 8 4 4 0 0 1 0-8Z', round: true },
  ],
} satisfies IconPicture
