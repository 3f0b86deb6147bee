/*
 * Fills a head and shoulders in one path, with 2 units left free between the head's lower edge and
 * the shoulders.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 25',
  color: '#546E7A',
  shapes: [
    {
      kind: 'paint',
      d: 'M12.5 3a4.75 4.75 0 1 1 0 9.5 4.75 4.75 0 1 1 0 -9.5ZM3.5 20.75c0-3.75 4-6.25 9-6.25s9 2.5 9 6.25a1.75 1.75 0 0 1-1.75 1.75H5.25a1.75 1.75 0 0 1-1.75-1.75Z',
    },
  ],
} satisfies IconPicture
