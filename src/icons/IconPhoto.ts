/*
 * Outlines a framed landscape from three path strings, which are exported because IconImage draws
 * them again at a larger scale.
 */
import type { IconPicture } from './picture'

export const frame =
  'M7.5 12.5A5 5 0 0 1 12.5 7.5H47.5A5 5 0 0 1 52.5 12.5V47.5A5 5 0 0 1 47.5 52.5H12.5A5 5 0 0 1 7.5 47.5Z'
export const sun = 'M17.25 21A3.75 3.75 0 1 1 24.75 21A3.75 3.75 0 1 1 17.25 21Z'
/**
 * Left open, since both ends meet the frame: at its lower left corner and its right edge.
 */
export const mountain = 'M9 51L36.17 27.65A2 2 0 0 1 38.81 27.68L52.5 40'

export default {
  viewBox: '0 0 60 60',
  color: '#C3D6E0',
  strokeWidth: 2.95,
  shapes: [
    { kind: 'line', d: frame, round: true, keepsFill: true },
    { kind: 'line', d: sun, round: true, keepsFill: true },
    { kind: 'line', d: mountain, round: true, keepsFill: true },
  ],
} satisfies IconPicture
