/*
 * Draws two bent arrows that chase each other. One is the other turned half round 12,12, so a
 * point such as 1,7 has its partner at 23,17.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M1 7 5 3 9 7' },
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M15 17 19 21 23 17' },
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M5 3V17A4 4 0 0 0 9 21H11' },
    { kind: 'line', strokeWidth: 2, round: true, keepsFill: true, d: 'M19 21V7A4 4 0 0 0 15 3H13' },
  ],
} satisfies IconPicture
