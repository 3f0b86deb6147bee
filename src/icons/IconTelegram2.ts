import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 18 16',
  color: 'var(--font-active)',
  shapes: [
    {
      kind: 'paint',
      d: 'M3.9 9.72L0.9 8.02A0.6 0.6 0 0 1 0.98 6.94L16.58 0.64A0.6 0.6 0 0 1 17.39 1.32L14.59 14.72A0.6 0.6 0 0 1 13.65 15.09L7.25 10.49A0.6 0.6 0 0 1 7.2 9.55L12.2 5.15A0.6 0.6 0 0 1 13 6.05L8.56 9.95L13.6 13.57L15.98 2.18L2.58 7.59L4.5 8.68A0.6 0.6 0 0 1 3.9 9.72Z',
      keepsFill: true,
    },
  ],
} satisfies IconPicture
