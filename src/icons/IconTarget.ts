import type { IconPicture } from './picture'

export default {
  strokeWidth: 2,
  shapes: [
    { kind: 'line', d: 'M12 4A8 8 0 1 1 12 20A8 8 0 1 1 12 4Z', round: true, keepsFill: true },
    { kind: 'line', d: 'M12 1V7M12 17V23M1 12H7M17 12H23', round: true, keepsFill: true },
  ],
} satisfies IconPicture
