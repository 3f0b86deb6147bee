import { farEdge, wholeMetres, within } from './geometry'
import type { Box, Point, Shape, Size } from './records'

/** The sides that a handle takes along: -1 the left or upper one, 1 the right or lower one. */
export interface Handle {
  x: -1 | 0 | 1
  y: -1 | 0 | 1
}

/** The least side of a table. */
const leastSide = 1

/** What becomes of a thing whose handle is pulled so far; it stops at the walls. */
export function pulled(box: Box, handle: Handle, by: Point, hall: Size): Box {
  const { position, size, shape } = box
  const across = { start: position.x, length: size.width, side: handle.x, end: hall.width }
  const down = { start: position.y, length: size.height, side: handle.y, end: hall.height }
  const grown = { x: by.x * handle.x, y: by.y * handle.y }
  if (shape === 'circle') {
    // A circle has corners only, and follows the pointer's longer way.
    if (!handle.x || !handle.y) return box
    const growth = Math.abs(grown.x) > Math.abs(grown.y) ? grown.x : grown.y
    const width = within(size.width + growth, leastSide, Math.min(roomOf(across), roomOf(down)))
    return boxOf(shape, stretched(across, width), stretched(down, width))
  }
  const width = within(size.width + grown.x, leastSide, roomOf(across))
  const height = within(size.height + grown.y, leastSide, roomOf(down))
  return boxOf(shape, stretched(across, width), stretched(down, height))
}

interface Extent {
  start: number
  length: number
  side: -1 | 0 | 1
  end: number
}

/** The longest it can get when its other end stays. */
const roomOf = ({ start, length, side, end }: Extent) => (side < 0 ? start + length : end - start)

function stretched({ start, length, side }: Extent, wanted: number) {
  if (!side) return { start, length }
  return { start: side < 0 ? start + length - wanted : start, length: wanted }
}

type Line = Pick<Extent, 'start' | 'length'>

const boxOf = (shape: Shape, across: Line, down: Line): Box => ({
  shape,
  position: { x: across.start, y: down.start },
  size: { width: across.length, height: down.length },
})

/** A typed size; the top left corner stays, and so does a side that would be too short. */
export function withSize(box: Box, { width, height }: Size): Box {
  const { shape, size } = box
  const side = (wanted: number, now: number) => (wanted < leastSide ? now : wanted)
  if (shape === 'quad') {
    return { ...box, size: { width: side(width, size.width), height: side(height, size.height) } }
  }
  const diameter = side(height === size.height ? width : height, size.height)
  return { ...box, size: { width: diameter, height: diameter } }
}

/** A circle takes the shorter side; the top left corner stays. */
export function withShape(box: Box, shape: Shape): Box {
  if (shape === 'quad') return { ...box, shape }
  const side = Math.min(box.size.width, box.size.height)
  return { ...box, shape, size: { width: side, height: side } }
}

/** The size of tiles to come, where one side of the former one has been changed. */
export function newTileSize(shape: Shape, { width, height }: Size, before: Size): Size {
  const sides =
    shape === 'circle' && width === before.width
      ? { width: height, height }
      : { width, height: shape === 'circle' ? width : height }
  return { width: Math.max(leastSide, sides.width), height: Math.max(leastSide, sides.height) }
}

const leastHall = 5
const mostHall = 50

/** Whole metres, within what a hall may have and never smaller than what stands in it. */
export function hallSize({ width, height }: Size, things: readonly Box[]): Size {
  const edge = farEdge(things)
  const side = (wanted: number, held: number) =>
    Math.max(leastHall, held, Math.min(mostHall, wholeMetres(wanted)))
  return { width: side(width, edge.width), height: side(height, edge.height) }
}
