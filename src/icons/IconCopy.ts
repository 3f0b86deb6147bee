/*
 * Draws two overlapping sheets in outline. The back one is left open, ending at 3.3 while the
 * front one starts at 6, so none of its lines cross the front sheet.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'line',
      strokeWidth: 1.6,
      keepsFill: true,
      d: 'M6 7.3A1.3 1.3 0 0 1 7.3 6H13.4A1.3 1.3 0 0 1 14.7 7.3V13.4A1.3 1.3 0 0 1 13.4 14.7H7.3A1.3 1.3 0 0 1 6 13.4Z',
    },
    {
      kind: 'line',
      strokeWidth: 1.6,
      keepsFill: true,
      d: 'M3.3 10H2.6A1.3 1.3 0 0 1 1.3 8.7V2.6A1.3 1.3 0 0 1 2.6 1.3H8.7A1.3 1.3 0 0 1 10 2.6V3.3',
    },
  ],
} satisfies IconPicture
