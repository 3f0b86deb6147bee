/*
 * Table-driven checks of the pure geometry that turns a pulled handle, a typed size, a change of
 * shape or a wanted hall size into new measures. Two fixed boxes in a hall of 10 by 10 m go in,
 * and results are compared as plain numbers in metres. Nothing is shared but these constants, so
 * the cases can run in any order.
 */
import { expect, test } from 'vitest'
import type { Box, Shape, Size } from './records'
import { hallSize, newTileSize, pulled, withShape, withSize, type Handle } from './resizing'

const hall = { width: 10, height: 10 }
const quad: Box = { shape: 'quad', position: { x: 2, y: 3 }, size: { width: 2, height: 1.5 } }
const circle: Box = { shape: 'circle', position: { x: 2, y: 3 }, size: { width: 2, height: 2 } }
/**
 * Rounded to centimetres, since sums such as 2 + 2 - 2.2 don't come out exact in floating point.
 */
const numbers = ({ position, size }: Box) =>
  [position.x, position.y, size.width, size.height].map((one) => Math.round(one * 100) / 100)

// The side opposite the handle stays put. Past the wall, the width stops at 10 - 2 = 8 and the
// height at 3 + 1.5 = 4.5, which puts the top at 0. Below the least side, the right edge stays at
// 4, so x becomes 4 - 1 = 3.
test.each<[string, Box, Handle, [number, number], number[]]>([
  ['right', quad, { x: 1, y: 0 }, [0.5, 9], [2, 3, 2.5, 1.5]],
  ['left', quad, { x: -1, y: 0 }, [-0.5, 9], [1.5, 3, 2.5, 1.5]],
  ['top left', quad, { x: -1, y: -1 }, [0.5, -1], [2.5, 2, 1.5, 2.5]],
  ['past the wall', quad, { x: 1, y: -1 }, [20, -20], [2, 0, 8, 4.5]],
  ['below the least side', quad, { x: -1, y: 1 }, [5, -5], [3, 3, 1, 1]],
  ['a circle up', circle, { x: -1, y: -1 }, [0, -0.2], [1.8, 2.8, 2.2, 2.2]],
  ['a circle aside, with a shaky hand', circle, { x: 1, y: 1 }, [1, 0.01], [2, 3, 3, 3]],
  ['a circle past the wall', circle, { x: -1, y: 1 }, [-9, 0], [0, 3, 4, 4]],
  ['a circle by its side', circle, { x: 1, y: 0 }, [1, 0], [2, 3, 2, 2]],
])('a handle is pulled: %s', (_, box, handle, [x, y], result) => {
  expect(numbers(pulled(box, handle, { x, y }, hall))).toEqual(result)
})

test.each<[Box, Size, number[]]>([
  [quad, { width: 0.5, height: 4 }, [2, 3, 2, 4]],
  [circle, { width: 3, height: 2 }, [2, 3, 3, 3]],
  [circle, { width: 2, height: 0.5 }, [2, 3, 2, 2]],
])('a typed size leaves the corner and sides that would be too short', (box, size, result) => {
  expect(numbers(withSize(box, size))).toEqual(result)
})

test('a circle takes the shorter side', () => {
  expect(withShape(quad, 'circle')).toMatchObject({ size: { width: 1.5, height: 1.5 } })
})

// For a circle the side that differs from the former size wins: 3 against 1 makes the width count,
// while an unchanged width of 2 hands over to the height.
test.each<[Shape, [number, number], [number, number], [number, number]]>([
  ['circle', [2, 1], [2, 1], [1, 1]],
  ['circle', [3, 1], [1, 1], [3, 3]],
  ['quad', [0.5, -2], [1, 1], [1, 1]],
  ['quad', [2, 1], [1, 1], [2, 1]],
])('new tiles: %s %s after %s', (shape, wanted, before, result) => {
  const size = ([width, height]: [number, number]) => ({ width, height })
  expect(newTileSize(shape, size(wanted), size(before))).toEqual(size(result))
})

test.each([
  [[60, 4], [], [50, 5]],
  [[9, 7.2], [], [9, 8]],
  [[10, 10], [{ ...quad, position: { x: 10.3, y: 3 } }], [13, 10]],
  // 0.1 + 0.2 is more than 0.3, and 12 m hold a table of 3.3 m at 8.7 m.
  [[8, 8], [{ ...quad, position: { x: 8.7, y: 3 }, size: { width: 3.3, height: 1 } }], [12, 8]],
  [[40, 40], [{ ...quad, position: { x: 57, y: 3 } }], [59, 40]],
])('a hall of %s m', ([width, height], things, result) => {
  const size = hallSize({ width: width!, height: height! }, things as Box[])
  expect([size.width, size.height]).toEqual(result)
})
