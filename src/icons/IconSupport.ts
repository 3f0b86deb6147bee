import type { IconPicture } from './picture'

const headset =
  'M2 14A14 14 0 0 1 30 14V21A2 2 0 0 1 28 23H26A2 2 0 0 1 24 21V16A2 2 0 0 1 26 14H28A12 12 0 0 0 4 14H6A2 2 0 0 1 8 16V21A2 2 0 0 1 6 23V24A2 2 0 0 0 8 26H13.17A3 3 0 1 1 13.17 28H8A4 4 0 0 1 4 24V23A2 2 0 0 1 2 21ZM4 16.5A0.5 0.5 0 0 1 4.5 16H5.5A0.5 0.5 0 0 1 6 16.5V20.5A0.5 0.5 0 0 1 5.5 21H4.5A0.5 0.5 0 0 1 4 20.5ZM26 16.5A0.5 0.5 0 0 1 26.5 16H27.5A0.5 0.5 0 0 1 28 16.5V20.5A0.5 0.5 0 0 1 27.5 21H26.5A0.5 0.5 0 0 1 26 20.5ZM16 26A1 1 0 1 1 16 28A1 1 0 1 1 16 26Z'

export default {
  viewBox: '0 0 32 30',
  width: 32,
  height: 30,
  shapes: [
    { kind: 'ownFill', evenOdd: true, attrs: { 'fill-opacity': 0.3 }, d: headset },
    { kind: 'ownLine', strokeWidth: 0.2, attrs: { 'stroke-opacity': 0.3 }, d: headset },
  ],
} satisfies IconPicture
