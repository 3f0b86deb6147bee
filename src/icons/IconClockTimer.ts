/*
 * Draws a stopwatch with opacity 0, so it stays unseen unless something overrides that. The path
 * is exported by itself too.
 */
import type { IconPicture } from './picture'

/**
 * The inner circle runs against the outer one, which leaves a ring 1.9 units thick.
 */
export const stopwatch =
  'M4.5 0.9A0.9 0.9 0 0 1 5.4 0H8.6A0.9 0.9 0 0 1 9.5 0.9A0.9 0.9 0 0 1 8.6 1.8H5.4A0.9 0.9 0 0 1 4.5 0.9ZM0 10A7 7 0 1 1 14 10A7 7 0 1 1 0 10ZM1.9 10A5.1 5.1 0 1 0 12.1 10A5.1 5.1 0 1 0 1.9 10ZM10.35 4.94L11.88 3.23A0.9 0.9 0 0 1 13.22 4.43L11.68 6.14A0.9 0.9 0 0 1 10.35 4.94ZM7.9 6.9V10.6A0.9 0.9 0 0 1 6.1 10.6V6.9A0.9 0.9 0 0 1 7.9 6.9Z'

export default {
  viewBox: '0 0 14 17',
  width: 14,
  height: 17,
  opacity: 0,
  shapes: [{ kind: 'paint', d: stopwatch }],
} satisfies IconPicture
