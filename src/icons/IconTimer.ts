import type { IconPicture } from './picture'
import { stopwatch } from './IconClockTimer'

export default {
  viewBox: '0 0 20 20',
  shapes: [{ kind: 'paint', d: stopwatch, attrs: { transform: 'translate(1.765) scale(1.1765)' } }],
} satisfies IconPicture
