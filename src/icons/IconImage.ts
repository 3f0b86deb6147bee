import type { IconPicture } from './picture'
import { frame, mountain, sun } from './IconPhoto'

// The photo's outlines, enlarged from 60 units to 100: their lines grow to 4.91667 units.
const line = {
  kind: 'line',
  strokeWidth: 2.95,
  round: true,
  keepsFill: true,
  attrs: { transform: 'scale(1.66667)' },
} as const

export default {
  viewBox: '0 0 100 100',
  width: 100,
  height: 100,
  shapes: [
    { ...line, d: frame },
    { ...line, d: sun },
    { ...line, d: mountain },
  ],
} satisfies IconPicture
