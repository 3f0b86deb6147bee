/*
 * Strokes a circle and a dollar sign in one path.
 */
import type { IconPicture } from './picture'

/**
 * The sign is traced along both sides as a band 0.3 wide, which is why its bends pair radii 1.25
 * and 0.95. The 1-unit stroke thickens that band to 1.3.
 */
export default {
  viewBox: '0 0 17 18',
  width: 17,
  height: 18,
  shapes: [
    {
      kind: 'ownLine',
      d: 'M0.5 9A8 8 0 1 1 16.5 9A8 8 0 1 1 0.5 9ZM10.35 7.63A0.68 0.68 0 0 0 9.68 6.95H7.6A0.95 0.95 0 0 0 6.65 7.9A0.95 0.95 0 0 0 7.6 8.85H9.4A1.25 1.25 0 0 1 10.65 10.1A1.25 1.25 0 0 1 9.4 11.35H8.65V12.35H8.35V11.35H7.33A0.98 0.98 0 0 1 6.35 10.38H6.65A0.68 0.68 0 0 0 7.33 11.05H9.4A0.95 0.95 0 0 0 10.35 10.1A0.95 0.95 0 0 0 9.4 9.15H7.6A1.25 1.25 0 0 1 6.35 7.9A1.25 1.25 0 0 1 7.6 6.65H8.35V5.65H8.65V6.65H9.68A0.98 0.98 0 0 1 10.65 7.63Z',
      strokeWidth: 1,
      keepsFill: true,
    },
  ],
} satisfies IconPicture
