import type { IconPicture } from './picture'
import { receipt } from './IconReceipt'

export default {
  viewBox: '0 0 16 20',
  shapes: [{ kind: 'ownLine', d: receipt, strokeWidth: 1.5, round: true }],
} satisfies IconPicture
