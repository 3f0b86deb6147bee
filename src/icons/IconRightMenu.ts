/*
 * Outlines three equal rounded bars, one above the other. Their tops lie about 7.33 apart, a third
 * of the 22-unit box, and 2.29 is left free on either side.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 22 22',
  shapes: [
    {
      kind: 'ownLine',
      tag: 'rect',
      strokeWidth: 0.916667,
      attrs: { x: 2.29, y: 1.375, width: 17.42, height: 4.58, rx: 1.375 },
    },
    {
      kind: 'ownLine',
      tag: 'rect',
      strokeWidth: 0.916667,
      attrs: { x: 2.29, y: 8.71, width: 17.42, height: 4.58, rx: 1.375 },
    },
    {
      kind: 'ownLine',
      tag: 'rect',
      strokeWidth: 0.916667,
      attrs: { x: 2.29, y: 16.04, width: 17.42, height: 4.58, rx: 1.375 },
    },
  ],
} satisfies IconPicture
