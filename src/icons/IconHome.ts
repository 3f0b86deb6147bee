/*
 * Outlines a house with a door. The door's path is open at the bottom, where the house's floor
 * line at 22 closes it.
 */
import type { IconPicture } from './picture'

export default {
  color: 'var(--primary)',
  strokeWidth: 2,
  shapes: [
    { kind: 'ownLine', keepsFill: true, d: 'M3 9 12 2 21 9V20A2 2 0 0 1 19 22H5A2 2 0 0 1 3 20Z' },
    { kind: 'ownLine', keepsFill: true, d: 'M9 22V12H15V22' },
  ],
} satisfies IconPicture
