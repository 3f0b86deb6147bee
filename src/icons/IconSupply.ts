import type { IconPicture } from './picture'

export default {
  color: 'var(--font-active)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: 'M2 6h16v16H2Z', round: true, keepsFill: true },
    { kind: 'ownLine', d: 'M2 6l3-3h16v16l-3 3', round: true, keepsFill: true },
    { kind: 'ownLine', d: 'M18 6l3-3', round: true, keepsFill: true },
    { kind: 'ownLine', d: 'M10 10v7.5', round: true, keepsFill: true },
    { kind: 'ownLine', d: 'M6.5 14l3.5 3.5 3.5-3.5', round: true, keepsFill: true },
  ],
} satisfies IconPicture
