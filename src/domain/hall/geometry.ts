/*
 * Plane geometry for the hall plan, in metres: whether boxes fit the hall, meet each other, and
 * how much room they need together. A box is given by its corner with the least x and y and by its
 * size, and a circle by the square around it. The functions keep no state and change none of their
 * arguments.
 */
import type { Box, Point, Size } from './records'

/** Sums of decimals miss by less than this. */
const noise = 1e-9

export function isInside({ position: { x, y }, size }: Box, hall: Size): boolean {
  // With decimals 0.1 + 0.2 comes out just above 0.3; without the allowance a table standing
  // exactly at the wall would count as outside.
  const fits = (start: number, length: number, end: number) =>
    start >= -noise && start + length <= end + noise
  return fits(x, size.width, hall.width) && fits(y, size.height, hall.height)
}

/** Whether two things are in each other's way; rectangles are already when they touch. */
export function overlap(a: Box, b: Box): boolean {
  if (a.shape === 'quad' && b.shape === 'quad') return quadsMeet(a, b)
  // From here on `a` is a circle; the swap happens once at most, as two rectangles have been dealt
  // with above.
  if (a.shape === 'quad') return overlap(b, a)
  const centre = centreOf(a)
  const radius = a.size.width / 2
  if (b.shape === 'circle') return distance(centre, centreOf(b)) < radius + b.size.width / 2
  // The nearest point of a rectangle is the centre itself when that lies inside, so the distance
  // is 0 and they overlap. Touching counts here, unlike between two circles.
  return distance(centre, nearestIn(b, centre)) <= radius
}

export function quadsMeet(a: Omit<Box, 'shape'>, b: Omit<Box, 'shape'>): boolean {
  return (
    a.position.x <= b.position.x + b.size.width &&
    a.position.x + a.size.width >= b.position.x &&
    a.position.y <= b.position.y + b.size.height &&
    a.position.y + a.size.height >= b.position.y
  )
}

export const centreOf = ({ position, size }: Omit<Box, 'shape'>): Point => ({
  x: position.x + size.width / 2,
  y: position.y + size.height / 2,
})

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

/**
 * If the limits cross, `least` wins: within(5, 0, -1) is 0.
 */
export const within = (value: number, least: number, most: number) =>
  Math.max(least, Math.min(most, value))

function nearestIn({ position: { x, y }, size }: Box, to: Point): Point {
  return { x: within(to.x, x, x + size.width), y: within(to.y, y, y + size.height) }
}

/** The smallest box around all of them. */
export function boundsOf(boxes: readonly Box[]): Omit<Box, 'shape'> {
  // Needs at least one box: the least of nothing is Infinity, which is why `farEdge` answers for
  // an empty list itself.
  const x = Math.min(...boxes.map(({ position }) => position.x))
  const y = Math.min(...boxes.map(({ position }) => position.y))
  const right = Math.max(...boxes.map(({ position, size }) => position.x + size.width))
  const bottom = Math.max(...boxes.map(({ position, size }) => position.y + size.height))
  return { position: { x, y }, size: { width: right - x, height: bottom - y } }
}

/** Whole metres that hold a length. */
export const wholeMetres = (length: number) => Math.ceil(length - noise)

/** The smallest hall, in whole metres, that holds everything. */
export function farEdge(boxes: readonly Box[]): Size {
  if (!boxes.length) return { width: 0, height: 0 }
  const { position, size } = boundsOf(boxes)
  return {
    width: wholeMetres(position.x + size.width),
    height: wholeMetres(position.y + size.height),
  }
}
