/*
 * Draws an arrow pointing up; the shaft ends at 12,4, where the open head bends.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', d: 'M12 20V4', strokeWidth: 2, round: true },
    { kind: 'line', d: 'M5.5 10.5 12 4l6.5 6.5', strokeWidth: 2, round: true, keepsFill: true },
  ],
} satisfies IconPicture
