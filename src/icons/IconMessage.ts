/*
 * Outlines a round speech bubble of radius 9 with its tail at 3,22.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 25',
  shapes: [{ kind: 'line', strokeWidth: 1.4, d: 'M3 22L4.16 15.87A9 9 0 1 1 9.13 20.84Z' }],
} satisfies IconPicture
