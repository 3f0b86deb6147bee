import type { IconPicture } from './picture'

export default {
  viewBox: '0 0 25 25',
  color: '#617CDF',
  shapes: [
    {
      kind: 'paint',
      d: 'M3 5h19a1 1 0 0 1 1 1v13a1 1 0 0 1-1 1H3a1 1 0 0 1-1-1V6a1 1 0 0 1 1-1ZM3.5 6.5v2.75h5v-2.75ZM10 6.5v2.75h5v-2.75ZM16.5 6.5v2.75h5v-2.75ZM3.5 10.75v3.5h5v-3.5ZM10 10.75v3.5h5v-3.5ZM16.5 10.75v3.5h5v-3.5ZM3.5 15.75v2.75h5v-2.75ZM10 15.75v2.75h5v-2.75ZM16.5 15.75v2.75h5v-2.75Z',
    },
  ],
} satisfies IconPicture
