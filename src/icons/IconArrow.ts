/*
 * Draws a chevron pointing down, whose shapes IconArrowNext and IconArrowTable share.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [{ kind: 'paint', d: 'M5.85 9 4.1 10.4 11.6 16.4 19.1 10.4 17.35 9 11.6 13.6Z' }],
} satisfies IconPicture
