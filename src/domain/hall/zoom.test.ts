/*
 * Checks the zoom arithmetic with boxes in a row along the x axis, whose height of 1 m leaves the
 * width to decide. Zooms are percents, so the expected values follow from 180 px a metre.
 */
import { expect, test } from 'vitest'
import type { Box } from './records'
import { contentScale, nextZoom, zoomToFit } from './zoom'

const box = (x: number, width: number): Box => ({
  shape: 'quad',
  position: { x, y: 0 },
  size: { width, height: 1 },
})

// In the last case 680 / 20 = 34 px, and 34 / 180 - 1 gives -81.11 %.
test.each([
  [[], 50],
  // 5 m of 126 px go into 680 px, 5 m of 144 px don't.
  [[box(0.8, 1), box(4, 1)], -30],
  // 20 m need 34 px each, and no step of the buttons is as small.
  [[box(0, 1), box(19, 1)], -81.11],
])('everything fits into what shows of a window', (things, zoom) => {
  expect(zoomToFit(things, { width: 680, height: 580 })).toBeCloseTo(zoom, 2)
})

test('zooming stops at both ends; a hall too large for the least zoom gets smaller still', () => {
  expect([nextZoom(45, 1), nextZoom(50, 1), nextZoom(-50, -1)]).toEqual([50, 50, -50])
  const large = (zoom: number, steps: 1 | -1) => nextZoom(zoom, steps, -65)
  expect([large(-45, -1), large(-50, -1), large(-60, -1), large(-65, -1)]).toEqual([
    -50, -60, -65, -65,
  ])
  // From -55 a step up would reach -45, but it halts at -50, where the usual steps begin again.
  expect([large(-65, 1), large(-55, 1), large(-50, 1)]).toEqual([-55, -50, -40])
})

test.each([
  [50, 1, 1.5],
  [0, 3, 1],
  [-50, 1, 0.5],
  [-50, 3, 1],
])('at zoom %i contents shrink only as far as the tile does', (zoom, side, scale) => {
  // Both sides are set because the shorter one decides: at -50 a side of 3 m has 270 px, more than
  // the 180 that full size takes.
  const square: Box = { ...box(0, side), size: { width: side, height: side } }
  expect(contentScale(square, zoom)).toBe(scale)
})
