/*
 * Translates between the stored form of a hall plan and the one the editor works with. Opening
 * takes nothing about the stored value for granted: each level is read as an unknown object,
 * lengths are parsed and limited, and gaps are filled with defaults. A table that can't be read
 * throws inside its own step, which costs the plan that table alone. Saving goes the other way and
 * writes the same codes that opening looks up.
 */
import { parseDecimal } from '@/core/format/numbers'
import { sameValue } from '@/core/values'
import type { EditorTile, HallSchema } from '../departments/hallSchema'
import { farEdge, within } from './geometry'
import type { DisplayOptions, HallPlan, PlacedTile, Shape, Size } from './records'

const tileKind = 1
/**
 * Read in both directions, by code when opening and by name when saving. Saving relies on a row
 * for every shape, so a new shape needs its code here.
 */
const shapes: readonly [code: number, shape: Shape][] = [
  [1, 'circle'],
  [2, 'quad'],
]

type Unread = Record<string, unknown>
/**
 * Null, undefined and plain values become an empty object, so that taking members out of them
 * gives undefined instead of throwing.
 */
const members = (value: unknown) => (value && typeof value === 'object' ? value : {}) as Unread

/** Reads a saved plan; null is a department's first one. What can't be read is left out of it. */
export function openPlan(schema: HallSchema | null, tiles: readonly EditorTile[]): HallPlan {
  const { entities, settings, displayOptions } = members(schema)
  // The id is the index in the saved list, so skipped entries leave gaps but no two things share a
  // number.
  const things = (Array.isArray(entities) ? entities : []).flatMap((saved, id) => {
    try {
      return openThing(id, members(saved), tiles)
    } catch (error) {
      console.error((error as Error).message)
      return []
    }
  })
  // A size that was saved is kept even if tables reach beyond it; only a missing or unusable one
  // is worked out from the tables.
  return {
    size: openSize(members(settings).size) ?? sizeAround(things),
    displayOptions: openOptions(members(displayOptions)),
    things,
  }
}

function openThing(id: number, saved: Unread, tiles: readonly EditorTile[]): PlacedTile {
  const { entityType, resizingType, tileId } = saved
  if (!sameValue(entityType, tileKind)) throw new Error(`There are no entities like ${entityType}!`)
  const shape = shapes.find(([code]) => sameValue(code, resizingType))?.[1]
  if (!shape) throw new Error(`No object with type "IResizable" for type ${resizingType}!`)
  const tile = tiles.find((one) => sameValue(one.id, tileId))
  if (!tile) throw new Error(`No tile id found: ${tileId}`)
  const { x, y } = openLengths(saved.position)
  const size = openSize(saved.size)
  // Compared with undefined because 0 is a valid place at the wall.
  if (x === undefined || y === undefined || !size) {
    throw new Error(`No place for the tile: ${tileId}`)
  }

  // Keeps the rule that a circle's box has equal sides, whatever was stored.
  const side = Math.min(size.width, size.height)
  const isCircle = shape === 'circle'
  return { id, shape, position: { x, y }, size: isCircle ? squareOf(side) : size, tile }
}

/** No hall reaches as far; to draw a damaged one of kilometres would take the window minutes. */
const farthest = 100

/** They may be written as texts. */
function openLengths(saved: unknown): Partial<Record<string, number>> {
  // A value that isn't a number drops its name altogether, so the caller finds undefined there.
  // Others are held between -100 and 100.
  const lengths = Object.entries(members(saved)).flatMap(([name, value]) => {
    const metres = parseDecimal(value)
    return metres === null ? [] : [[name, within(metres, -farthest, farthest)]]
  })
  return Object.fromEntries(lengths) as Partial<Record<string, number>>
}

const squareOf = (side: number): Size => ({ width: side, height: side })

function openSize(saved: unknown): Size | undefined {
  // The default of 0 lets a missing side fail the same test as a zero or negative one.
  const { width = 0, height = 0 } = openLengths(saved)
  return width > 0 && height > 0 ? { width, height } : undefined
}

/** 10 × 10 m, or more where a plan has lost its size but not its tables. */
function sizeAround(things: readonly PlacedTile[]): Size {
  const { width, height } = farEdge(things)
  return { width: Math.max(10, width), height: Math.max(10, height) }
}

/**
 * Saved options are spread last and win over the defaults; a group that is missing or no object
 * shows everything.
 */
function openOptions({ tile, employee, checkInformation }: Unread): DisplayOptions {
  return {
    tile: { showTitle: true, showNumber: true, showNumberOfSeats: true, ...members(tile) },
    employee: { showPhoto: true, showFullName: true, ...members(employee) },
    checkInformation: {
      showTime: true,
      showAmount: true,
      showNumberOfCustomers: true,
      ...members(checkInformation),
    },
  }
}

/** The plan as it is stored; other clients read it too. */
export function savedPlan({ size, displayOptions, things }: HallPlan): HallSchema {
  // The things' ids aren't stored, as the order of the entities gives them anew on the next
  // opening.
  return {
    version: 1,
    settings: { size: { height: size.height, width: size.width } },
    displayOptions,
    entities: things.map(({ shape, position, size: { height, width }, tile }) => ({
      entityType: tileKind,
      resizingType: shapes.find(([, name]) => name === shape)![0],
      position,
      size: { height, width },
      tileId: tile.id,
    })),
  }
}
