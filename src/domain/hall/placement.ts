import { boundsOf, distance, isInside, overlap, quadsMeet, within } from './geometry'
import type { Box, Point, Size } from './records'

/** Whether a thing can stand in the hall with the others. */
export const canStand = (box: Box, others: readonly Box[], hall: Size) =>
  isInside(box, hall) && !others.some((other) => overlap(other, box))

/** A place is looked for in steps of a centimetre. */
const step = 0.01

/**
 * Where a thing that is to move comes to stand: as near to the target as the others and the walls
 * let it. Without room it stays.
 */
export function nearestPlace(box: Box, target: Point, others: readonly Box[], hall: Size): Point {
  const { position: from, size } = box
  const wanted = {
    x: within(target.x, 0, Math.max(0, hall.width - size.width)),
    y: within(target.y, 0, Math.max(0, hall.height - size.height)),
  }
  const inTheWay = others.filter((other) => quadsMeet(other, wayBetween(from, wanted, size)))
  const isFree = (position: Point) => canStand({ ...box, position }, inTheWay, hall)
  if (isFree(wanted)) return wanted

  // Back towards where it was, or along whatever it has met.
  const starts = [wanted, { x: wanted.x, y: from.y }, { x: from.x, y: wanted.y }]
  const found = starts.flatMap((start) => firstFree(start, from, isFree) ?? [])
  // A damaged plan may hold it outside, where nobody can take hold of it: any place is better.
  if (!found.length && !isInside(box, hall)) {
    return placeNear({ ...box, position: wanted }, others, hall) ?? from
  }
  return found.reduce((best, one) => (isNearer(one, best, wanted) ? one : best), from)
}

const isNearer = (a: Point, b: Point, to: Point) => distance(a, to) < distance(b, to)

function wayBetween(a: Point, b: Point, size: Size) {
  const position = { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y) }
  const width = Math.abs(a.x - b.x) + size.width
  return { position, size: { width, height: Math.abs(a.y - b.y) + size.height } }
}

/**
 * What becomes of a thing whose side or corner is pulled to a new form: it grows up to whatever is
 * in its way, and along it.
 */
export function nearestForm(from: Box, wanted: Box, others: readonly Box[], hall: Size): Box {
  const inTheWay = others.filter((other) => quadsMeet(other, boundsOf([from, wanted])))
  const isFree = (box: Box) => canStand(box, inTheWay, hall)
  if (isFree(wanted)) return wanted
  // A circle's sides are equal.
  if (from.shape === 'circle') return grown(from, wanted, isFree)
  const ways = [
    [withWidth, withHeight],
    [withHeight, withWidth],
  ].map((turns) => turns.reduce((box, turn) => grown(box, turn(box, wanted), isFree), from))
  const area = ({ size }: Box) => size.width * size.height
  return ways.reduce((best, one) => (area(one) > area(best) ? one : best))
}

const withWidth = (box: Box, { position: { x }, size: { width } }: Box): Box => ({
  ...box,
  position: { ...box.position, x },
  size: { ...box.size, width },
})
const withHeight = (box: Box, { position: { y }, size: { height } }: Box): Box => ({
  ...box,
  position: { ...box.position, y },
  size: { ...box.size, height },
})

function grown(from: Box, to: Box, isFree: (box: Box) => boolean): Box {
  const { position, size } = from
  const steps = Math.ceil(
    Math.max(Math.abs(to.size.width - size.width), Math.abs(to.size.height - size.height)) / step,
  )
  for (let taken = 0; taken < steps; taken++) {
    const at = (start: number, end: number) => end + ((start - end) * taken) / steps
    const box = {
      ...from,
      position: { x: at(position.x, to.position.x), y: at(position.y, to.position.y) },
      size: { width: at(size.width, to.size.width), height: at(size.height, to.size.height) },
    }
    if (isFree(box)) return box
  }
  return from
}

function firstFree(from: Point, to: Point, isFree: (point: Point) => boolean): Point | undefined {
  const length = distance(from, to)
  const steps = Math.round(length / step)
  for (let taken = 0; taken < steps; taken++) {
    const share = taken / steps
    const point = { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share }
    if (isFree(point)) return point
  }
  return undefined
}

/** A free place near an occupied one: to its right first, then clockwise, then further out. */
export function placeNear(box: Box, others: readonly Box[], hall: Size): Point | undefined {
  const { position, size } = box
  const side = Math.max(size.width, size.height)
  for (let ring = 1; ring <= 5; ring++) {
    for (let turn = 0; turn < 36; turn++) {
      const angle = (turn / 36) * 2 * Math.PI
      const x = position.x + ring * side * Math.cos(angle)
      const y = position.y + ring * side * Math.sin(angle)
      if (canStand({ ...box, position: { x, y } }, others, hall)) return { x, y }
    }
  }
  return undefined
}
