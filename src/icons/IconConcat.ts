/*
 * Draws a rounded frame in two halves, upper left and lower right, each the other turned half
 * round. Their slanting ends leave gaps at the two remaining corners.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 21',
  width: 20,
  height: 21,
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M6.75 3H14.25A3.75 3.75 0 0 1 15.62 3.26L13.63 5.25H6.75A1.5 1.5 0 0 0 5.25 6.75V13.63L3.26 15.62A3.75 3.75 0 0 1 3 14.25V6.75A3.75 3.75 0 0 1 6.75 3ZM14.25 18H6.75A3.75 3.75 0 0 1 5.38 17.74L7.37 15.75H14.25A1.5 1.5 0 0 0 15.75 14.25V7.37L17.74 5.38A3.75 3.75 0 0 1 18 6.75V14.25A3.75 3.75 0 0 1 14.25 18Z',
    },
  ],
} satisfies IconPicture
