/*
 * Draws a calendar whose inner field is a hole in the first shape; the six days are a second shape
 * laid over it.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M3 7A3 3 0 0 1 6 4H7V3A1 1 0 0 1 9 3V4H15V3A1 1 0 0 1 17 3V4H18A3 3 0 0 1 21 7V19A3 3 0 0 1 18 22H6A3 3 0 0 1 3 19ZM5 9.5V19A1 1 0 0 0 6 20H18A1 1 0 0 0 19 19V9.5Z',
    },
    {
      kind: 'paint',
      d: 'M7 12H9V14H7ZM11 12H13V14H11ZM15 12H17V14H15ZM7 16H9V18H7ZM11 16H13V18H11ZM15 16H17V18H15Z',
    },
  ],
} satisfies IconPicture
