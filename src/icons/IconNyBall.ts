/*
 * Fills a hanging ball, split by diagonal gaps into two caps and a middle band, with a neck and
 * ring at the upper right.
 */
import type { IconPicture } from './picture'

/**
 * The arcs of both caps, the band and the neck share the centre 6.5,8.5 and radius 5.5, so a new
 * size must go into each.
 */
export default {
  viewBox: '0 0 15 15',
  shapes: [
    { kind: 'paint', d: 'M4.49 3.38A5.5 5.5 0 0 1 11.62 10.51Z', evenOdd: true },
    { kind: 'paint', d: 'M8.51 13.62A5.5 5.5 0 0 1 1.38 6.49Z', evenOdd: true },
    {
      kind: 'paint',
      d: 'M3.73 3.75L11.25 11.27A5.5 5.5 0 0 1 9.27 13.25L1.75 5.73A5.5 5.5 0 0 1 3.73 3.75Z',
    },
    {
      kind: 'paint',
      d: 'M10.53 2.49L12.51 4.47L11.25 5.73A5.5 5.5 0 0 0 9.27 3.75Z',
      evenOdd: true,
    },
    {
      kind: 'paint',
      d: 'M12.37 1.28a1.35 1.35 0 1 1 0 2.7 1.35 1.35 0 1 1 0 -2.7ZM12.37 1.98a0.65 0.65 0 1 0 0 1.3 0.65 0.65 0 1 0 0 -1.3Z',
      evenOdd: true,
    },
  ],
} satisfies IconPicture
