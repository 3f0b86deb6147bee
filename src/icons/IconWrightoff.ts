import { sheet } from './IconPosting'
import type { IconPicture } from './picture'

export default {
  color: 'var(--font-active)',
  shapes: [sheet, { kind: 'ownFill', d: 'M9.3 13h5.4a1 1 0 0 1 0 2H9.3a1 1 0 0 1 0-2Z' }],
} satisfies IconPicture
