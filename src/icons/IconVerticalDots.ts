import type { IconPicture } from './picture'

export default {
  shapes: [
    { kind: 'paint', strokeWidth: 2, d: 'M12 4A1 1 0 1 1 12 6A1 1 0 1 1 12 4Z' },
    { kind: 'paint', strokeWidth: 2, d: 'M12 11A1 1 0 1 1 12 13A1 1 0 1 1 12 11Z' },
    { kind: 'paint', strokeWidth: 2, d: 'M12 18A1 1 0 1 1 12 20A1 1 0 1 1 12 18Z' },
  ],
} satisfies IconPicture
