import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      attrs: { 'clip-path': 'view-box' },
      d: 'M12 0.58L15.34 8.61L24 9.3L17.4 14.95L19.42 23.41L12 18.88L4.58 23.41L6.6 14.95L0 9.3L8.66 8.61Z',
    },
  ],
} satisfies IconPicture
