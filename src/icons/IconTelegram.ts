import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M0 5A5 5 0 0 1 5 0H19A5 5 0 0 1 24 5V19A5 5 0 0 1 19 24H5A5 5 0 0 1 0 19ZM4.3 11.5 19.6 5.6 17 18.4 12.4 15 10 17.3 9.2 13.3ZM9.2 13.3 16.2 8.7 10.6 14.1 10 17.3Z',
      evenOdd: true,
    },
  ],
} satisfies IconPicture
