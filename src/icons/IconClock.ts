/*
 * Draws a disc with the clock's hands left out: they run against its outline.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M2 12A10 10 0 1 1 22 12A10 10 0 1 1 2 12ZM13 6.5A1 1 0 0 0 11 6.5V12A1 1 0 0 0 12 13H16.5A1 1 0 0 0 16.5 11H13Z',
    },
  ],
} satisfies IconPicture
