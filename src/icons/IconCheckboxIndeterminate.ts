/*
 * Adds a filled square to the empty checkbox, 2 units clear of its frame all round.
 */
import type { IconPicture } from './picture'
import checkbox from './IconCheckbox'

export default {
  shapes: [
    ...checkbox.shapes,
    { kind: 'paint', tag: 'rect', attrs: { x: 7, y: 7, width: 10, height: 10 } },
  ],
} satisfies IconPicture
