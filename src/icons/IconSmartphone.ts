/*
 * Fills a phone: earpiece, frame, round button and camera dot.
 */
import type { IconPicture } from './picture'

/**
 * The frame is one path hollowed by the even-odd rule. Its inner corners have radius 0.6 against
 * 1.6 outside, which keeps the wall 1 unit thick round the bends.
 */
export default {
  viewBox: '0 0 16 16',
  width: 16,
  height: 16,
  shapes: [
    {
      kind: 'ownFill',
      d: 'M7.6 2.5A0.5 0.5 0 0 1 8.1 2H9.5A0.5 0.5 0 0 1 10 2.5A0.5 0.5 0 0 1 9.5 3H8.1A0.5 0.5 0 0 1 7.6 2.5Z',
    },
    {
      kind: 'ownFill',
      evenOdd: true,
      d: 'M4 1.6A1.6 1.6 0 0 1 5.6 0H10.4A1.6 1.6 0 0 1 12 1.6V14.4A1.6 1.6 0 0 1 10.4 16H5.6A1.6 1.6 0 0 1 4 14.4ZM5 1.6A0.6 0.6 0 0 1 5.6 1H10.4A0.6 0.6 0 0 1 11 1.6V14.4A0.6 0.6 0 0 1 10.4 15H5.6A0.6 0.6 0 0 1 5 14.4Z',
    },
    { kind: 'ownFill', d: 'M8 12A1 1 0 1 1 8 14A1 1 0 1 1 8 12Z' },
    { kind: 'ownFill', d: 'M6.4 2A0.5 0.5 0 1 1 6.4 3A0.5 0.5 0 1 1 6.4 2Z' },
  ],
} satisfies IconPicture
