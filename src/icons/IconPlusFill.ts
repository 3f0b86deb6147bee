/*
 * Fills a disc and cuts a plus out of it by the even-odd rule.
 */
import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 20',
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M10 0A10 10 0 1 1 10 20A10 10 0 1 1 10 0ZM9 5V9H5V11H9V15H11V11H15V9H11V5Z',
    },
  ],
} satisfies IconPicture
