import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 20 12',
  color: 'var(--font-active)',
  strokeWidth: 1,
  shapes: [
    {
      kind: 'ownLine',
      d: 'M.6 1H3.9C4.1 4.6 5.7 6.7 8 7.2V1H11.1V4.7C12.8 4.4 14.5 2.9 15.2 1H18.4C17.8 3.2 16.3 4.9 14.5 5.8 16.4 6.7 18.1 8.5 19 11H15.7C14.9 9.2 13.3 7.7 11.1 7.5V11H10.7C4.6 11 .9 7.3.6 1Z',
      keepsFill: true,
    },
  ],
} satisfies IconPicture
