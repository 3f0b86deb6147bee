import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      evenOdd: true,
      d: 'M0 2.5A2 2 0 0 1 2 0.5H22A2 2 0 0 1 24 2.5V16.5A2 2 0 0 1 22 18.5H10L5 23.5V18.5H2A2 2 0 0 1 0 16.5ZM12 4.1A1.3 1.3 0 1 1 12 6.7A1.3 1.3 0 1 1 12 4.1ZM11 8.3H13V14.7H11Z',
    },
  ],
} satisfies IconPicture
