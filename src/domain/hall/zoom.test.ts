import { expect, test } from 'vitest'
import type { Box } from './records'
import { contentScale, nextZoom, zoomToFit } from './zoom'

const box = (x: number, width: number): Box => ({
  shape: 'quad',
  position: { x, y: 0 },
  size: { width, height: 1 },
})

test.each([
  [[], 50],
  // 5 m of 126 px go into 680 px, 5 m of 144 px don't.
  [[box(0.8, 1), box(4, 1)], -30],
  [[box(0, 1), box(20, 1)], undefined],
])('everything fits into what shows of a window', (things, zoom) => {
  expect(zoomToFit(things, { width: 680, height: 580 })).toBe(zoom)
})

test('zooming stops at both ends', () => {
  expect([nextZoom(45, 1), nextZoom(50, 1), nextZoom(-50, -1)]).toEqual([50, 50, -50])
})

test.each([
  [50, 1, 1.5],
  [0, 3, 1],
  [-50, 1, 0.5],
  [-50, 3, 1],
])('at zoom %i contents shrink only as far as the tile does', (zoom, side, scale) => {
  const square: Box = { ...box(0, side), size: { width: side, height: side } }
  expect(contentScale(square, zoom)).toBe(scale)
})
