import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 21 12',
  color: '#C3D6E0',
  shapes: [
    {
      kind: 'paint',
      d: 'M.5 0H4.1C4.3 4.2 6.1 6.7 8.6 7.3V0H12V4.4C13.8 4.1 15.6 2.3 16.3 0H19.8C19.2 2.6 17.5 4.7 15.6 5.8 17.7 6.8 19.6 8.9 20.5 12H16.8C16 9.7 14.3 8 12 7.7V12H11.5C4.8 12 .8 7.5.5 0Z',
    },
  ],
} satisfies IconPicture
