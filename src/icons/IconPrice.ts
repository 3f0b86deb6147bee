import type { IconPicture } from './picture'

export const tag =
  'M2 2H11.5L20.83 11.33A4 4 0 0 1 20.83 16.99L16.99 20.83A4 4 0 0 1 11.33 20.83L2 11.5Z'
export const eye = 'M7 7H7.01'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', d: tag, keepsFill: true },
    { kind: 'ownLine', d: eye, strokeWidth: 2, round: true },
  ],
} satisfies IconPicture
