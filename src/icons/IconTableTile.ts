import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 14 9',
  width: 14,
  height: 9,
  shapes: [
    {
      kind: 'paint',
      d: 'M1 0h12a1 1 0 0 1 0 2h-.5v6.25a.75.75 0 0 1-1.5 0V4H3v4.25a.75.75 0 0 1-1.5 0V2H1a1 1 0 0 1 0-2ZM3 2v1h8V2Z',
    },
  ],
} satisfies IconPicture
