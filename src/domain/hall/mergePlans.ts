import { mergeChanges, type Clash } from '@/core/mergeChanges'
import { farEdge, overlap } from './geometry'
import type { Box, HallPlan, PlacedTile, Size } from './records'

/** What two people have drawn differently, as the other one has saved it. */
export type PlanClash =
  | { hall: Size }
  /** Without a place the other one has taken the tile off the plan. */
  | { tile: PlacedTile['tile']; place: Box | undefined }

/**
 * A plan as somebody else has saved it meanwhile, with what was drawn since it was loaded laid over
 * it, tile by tile. Where both have changed the same the drawing stands, and `clashes` tells of it;
 * `crowded` are tables that only now stand in each other's way.
 */
export function mergePlans(loaded: HallPlan, drawn: HallPlan, theirs: HallPlan) {
  const clashes: Clash[] = []
  const merged = mergeChanges(sheetOf(loaded), sheetOf(drawn), sheetOf(theirs), clashes)

  const known = new Map([...theirs.things, ...drawn.things].map(({ tile }) => [tile.id, tile]))
  const things = Object.values(merged.places)
    .flatMap(boxesOf)
    .map(({ tileId, ...box }, id): PlacedTile => ({ ...box, id, tile: known.get(tileId)! }))
  const edge = farEdge(things)
  const size = {
    width: Math.max(merged.size.width, edge.width),
    height: Math.max(merged.size.height, edge.height),
  }

  const clashing = clashes.flatMap(({ mine, theirs: other }): PlanClash[] => {
    const [place] = boxesOf(other)
    const [one = place] = boxesOf(mine)
    return one ? [{ tile: known.get(one.tileId)!, place }] : []
  })
  if (clashing.length < clashes.length) clashing.push({ hall: theirs.size })
  const crowdedBefore = crowdedIn(drawn.things).map(({ tile }) => tile.id)

  return {
    plan: { size, displayOptions: merged.displayOptions, things },
    clashes: clashing,
    crowded: crowdedIn(things).filter(({ tile }) => !crowdedBefore.includes(tile.id)),
  }
}

const crowdedIn = (things: readonly PlacedTile[]) =>
  things.filter((thing) => things.some((other) => other !== thing && overlap(other, thing)))

/**
 * A plan by its tiles. What a tile takes up is one value: half of each would be a place that nobody
 * has chosen. A damaged plan may hold a tile twice.
 */
const sheetOf = ({ size, displayOptions, things }: HallPlan) => ({
  size,
  displayOptions,
  places: Object.fromEntries(
    things.map(({ tile }) => [
      tile.id,
      JSON.stringify(things.filter((one) => one.tile.id === tile.id).map(rowOf)),
    ]),
  ),
})

const rowOf = ({ tile, shape, position: { x, y }, size: { width, height } }: PlacedTile) =>
  [tile.id, shape, x, y, width, height] as const

/** Of a changed hall there are none. */
const boxesOf = (places: unknown) =>
  typeof places === 'string'
    ? (JSON.parse(places) as ReturnType<typeof rowOf>[]).map(
        ([tileId, shape, x, y, width, height]) => ({
          tileId,
          shape,
          position: { x, y },
          size: { width, height },
        }),
      )
    : []
