/*
 * Draws IconPrice's tag and eyelet again in a 22-unit box.
 */
import type { IconPicture } from './picture'
import { eye, tag } from './IconPrice'

/**
 * The tag spans 2 to 22; moved by -1 it spans 1 to 21, which leaves just the half stroke of 1 at
 * each side.
 */
const line = {
  kind: 'line',
  strokeWidth: 2,
  round: true,
  attrs: { transform: 'translate(-1 -1)' },
} as const

export default {
  viewBox: '0 0 22 22',
  width: 22,
  height: 22,
  shapes: [
    { ...line, d: tag },
    { ...line, d: eye },
  ],
} satisfies IconPicture
