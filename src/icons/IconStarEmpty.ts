import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 15 15',
  width: 15,
  height: 15,
  shapes: [
    {
      kind: 'ownLine',
      strokeWidth: 1,
      round: true,
      keepsFill: true,
      d: 'M7.05 1.88A0.5 0.5 0 0 1 7.95 1.88L9.53 5.3L13.27 5.75A0.5 0.5 0 0 1 13.55 6.61L10.79 9.17L11.52 12.86A0.5 0.5 0 0 1 10.79 13.4L7.5 11.56L4.21 13.4A0.5 0.5 0 0 1 3.48 12.86L4.21 9.17L1.45 6.61A0.5 0.5 0 0 1 1.73 5.75L5.47 5.3Z',
    },
  ],
} satisfies IconPicture
