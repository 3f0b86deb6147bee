/*
 * Checks where panels of different sizes land around a field in a window of 1000 by 800, including
 * those that fit to the pixel.
 */
import { expect, it } from 'vitest'
import { boxPlace } from './boxPlace'

const window = { width: 1000, height: 800 }

// Exact fits count: 600 + 200 is 800 and stays below, 700 + 300 is 1000 and keeps the field's
// left. From left 900 the panel ends with its field: 900 + 80 - 300 = 680.
it.each([
  [{ left: 100, top: 100 }, { width: 300, height: 200 }, ['bottom', 140, 100]],
  [{ left: 100, top: 700 }, { width: 300, height: 200 }, ['top', 500, 100]],
  [{ left: 100, top: 600 }, { width: 300, height: 700 }, ['center', 50, 100]],
  [{ left: 100, top: 400 }, { width: 300, height: 900 }, ['center', 100, 100]],
  [{ left: 100, top: 560 }, { width: 300, height: 200 }, ['bottom', 600, 100]],
  [{ left: 900, top: 100, width: 80 }, { width: 300, height: 200 }, ['bottom', 140, 680]],
  [{ left: 700, top: 100 }, { width: 300, height: 200 }, ['bottom', 140, 700]],
  // Wider than the room to both sides: still in reach.
  [{ left: 10, top: 100, width: 80 }, { width: 995, height: 200 }, ['bottom', 140, 0]],
])('places a box at %o of %o', (field, panel, [position, top, left]) => {
  expect(boxPlace(window, { width: 300, height: 40, ...field }, panel)).toEqual({
    position,
    top,
    left,
  })
})
