/*
 * Draws two brackets round three upright bars, and exports the shapes for IconQrScanner.
 */
import type { IconPicture, IconShape } from './picture'

/**
 * Kept apart from the other shapes, so that IconQrScanner can add attributes to this bracket
 * alone.
 */
export const leftBracket = {
  kind: 'line',
  d: 'M7 4H5a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h2',
  strokeWidth: 2,
  round: true,
  keepsFill: true,
} satisfies IconShape

/**
 * The middle bar is shorter than its neighbours, 6 units against 8.
 */
export const bracketAndBars = [
  {
    kind: 'line',
    d: 'M17 4h2a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2h-2',
    strokeWidth: 2,
    round: true,
    keepsFill: true,
  },
  { kind: 'line', d: 'M8 8v8', strokeWidth: 2, round: true },
  { kind: 'line', d: 'M12 9v6', strokeWidth: 2, round: true },
  { kind: 'line', d: 'M16 8v8', strokeWidth: 2, round: true },
] satisfies IconShape[]

export default {
  shapes: [leftBracket, ...bracketAndBars],
} satisfies IconPicture
