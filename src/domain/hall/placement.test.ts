/*
 * Checks where a table may stand, and where it ends up when it is moved, pulled to a new form or
 * set down on a taken place. All cases share a hall of 10 by 10. The search goes in steps of a
 * centimetre, so most results are compared to one decimal, which allows a miss of 0.05.
 */
import { expect, test } from 'vitest'
import { canStand, nearestForm, nearestPlace, placeNear } from './placement'
import type { Box, Shape } from './records'

const hall = { width: 10, height: 10 }
/**
 * Without a height the box is square, as a circle has to be.
 */
const box = (shape: Shape, x: number, y: number, width = 1, height = width): Box => ({
  shape,
  position: { x, y },
  size: { width, height },
})

// The circle beside a corner is free although the squares around both overlap: from its centre at
// 0.5, 0.5 to the corner at 0.9, 0.9 it is about 0.57, more than the radius of 0.5.
test.each([
  ['rectangles that touch', box('quad', 0, 0), box('quad', 1, 0), false],
  ['rectangles with a gap', box('quad', 0, 0), box('quad', 1.1, 0), true],
  ['circles that touch', box('circle', 0, 0), box('circle', 1, 0), true],
  ['circles that meet', box('circle', 0, 0), box('circle', 0.9, 0), false],
  ['a circle touching an edge', box('circle', 0, 0), box('quad', 1, 0), false],
  ['a circle beside a corner', box('circle', 0, 0), box('quad', 0.9, 0.9), true],
  ['a rectangle within a circle', box('quad', 2, 2), box('circle', 0, 0, 5), false],
  ['a circle within a rectangle', box('circle', 2, 2), box('quad', 0, 0, 5), false],
  ['the far corner of the hall', box('quad', 10 - 1.7, 10 - 1.1, 1.7, 1.1), undefined, true],
  ['a centimetre beyond it', box('quad', 9.01, 9), undefined, false],
])('%s', (_, one, other, isFree) => {
  expect(canStand(one, other ? [other] : [], hall)).toBe(isFree)
})

// The neighbour begins at 5 and touching is not allowed, so a table one metre wide stops at 3.99.
// A free target behind the neighbour is taken at once: what stands on the way doesn't block it.
test.each([
  ['a free place as it is', { x: 4.321, y: 7 }, { x: 4.321, y: 7 }],
  ['behind the wall, at the wall', { x: 12, y: -3 }, { x: 9, y: 0 }],
  ['on a neighbour, before it', { x: 4.8, y: 0 }, { x: 3.99, y: 0 }],
  ['beyond a neighbour', { x: 6.5, y: 0 }, { x: 6.5, y: 0 }],
])('a table is moved: %s', (_, target, place) => {
  const found = nearestPlace(box('quad', 0, 0), target, [box('quad', 5, 0)], hall)
  expect(found.x).toBeCloseTo(place.x, 1)
  expect(found.y).toBeCloseTo(place.y, 1)
})

// Going straight back would lose the way down; keeping the old x and taking the new y ends nearer
// to the target.
test('a table that has met a neighbour slides along it', () => {
  const { x, y } = nearestPlace(
    box('quad', 3.985, 4),
    { x: 4.5, y: 5 },
    [box('quad', 5, 0, 1, 10)],
    hall,
  )
  expect(x).toBeCloseTo(3.99, 1)
  expect(y).toBeCloseTo(5, 1)
})

test('a table stays where it is when nothing on the way is free', () => {
  // The gaps of 0.001 are narrower than any step, so no point tried is free and the table keeps
  // its exact place.
  const walls = [box('quad', 1.001, 0, 8, 10), box('quad', 0, 1.001, 1, 9)]
  expect(nearestPlace(box('quad', 0, 0), { x: 6, y: 6 }, walls, hall)).toEqual({ x: 0, y: 0 })
})

test('a table that a damaged plan holds outside comes in, also beside a taken place', () => {
  // Every point on the way back is either taken or outside, so the search goes round the wanted
  // place instead: one table's width to the right, 0.1 + 1 = 1.1.
  const others = [box('quad', 0, 0)]
  expect(nearestPlace(box('quad', -3, 0), { x: 0.1, y: 0 }, others, hall)).toEqual({ x: 1.1, y: 0 })
})

// Pulled to the other side, the right edge stays at 8 while the left one stops at 6.01, hence a
// width of 1.99. The circle grows evenly and stops just short of 3, where it would touch the
// neighbour at 5.
test.each<[string, Box, Box, number[]]>([
  ['up to its neighbour', box('quad', 2, 2), box('quad', 2, 2, 6, 1), [2, 2, 2.99, 1]],
  ['along it', box('quad', 2, 2), box('quad', 2, 2, 6, 3), [2, 2, 2.99, 3]],
  ['to the other side', box('quad', 7, 2), box('quad', 3, 2, 5, 1), [6.01, 2, 1.99, 1]],
  ['as a circle', box('circle', 2, 2), box('circle', 2, 2, 5), [2, 2, 3, 3]],
  ['to a free form', box('quad', 2, 2), box('quad', 2, 2, 2, 5), [2, 2, 2, 5]],
])('a table is pulled %s', (_, from, wanted, [x, y, width, height]) => {
  const { position, size } = nearestForm(from, wanted, [box('quad', 5, 0, 1, 10)], hall)
  expect(position.x).toBeCloseTo(x!, 1)
  expect(position.y).toBeCloseTo(y!, 1)
  expect(size.width).toBeCloseTo(width!, 1)
  expect(size.height).toBeCloseTo(height!, 1)
})

test('a taken place has its next free one to the right, a full hall none', () => {
  // The first try lies one side length to the right, at 2 + 1 = 3, past the neighbour's end at
  // 2.9.
  expect(placeNear(box('quad', 2, 2), [box('quad', 1.9, 2)], hall)).toEqual({ x: 3, y: 2 })
  expect(placeNear(box('quad', 2, 2), [box('quad', 0, 0, 10)], hall)).toBeUndefined()
})
