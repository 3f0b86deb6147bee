/*
 * Checks how a drawing is merged with a plan that somebody else has saved since it was loaded.
 * Each test builds three plans from the same starting tables: as loaded, as drawn and as the other
 * one left it. It then looks at the merged plan and at what is reported as clashing or crowded.
 */
import { expect, test } from 'vitest'
import type { EditorTile } from '../departments/hallSchema'
import { mergePlans } from './mergePlans'
import type { HallPlan } from './records'
import { openPlan } from './savedPlan'

/** Where tables stand, by their numbers. */
type Places = Record<number, [x: number, y: number]>

function plan(places: Places, width = 10): HallPlan {
  // Number-like keys are walked in ascending order however the places were spread together. So the
  // ids run by table number, just as `mergePlans` hands them out, and whole plans can be compared.
  const things = Object.entries(places).map(([number, [x, y]], id) => ({
    id,
    tile: { id: Number(number) } as EditorTile,
    shape: 'quad' as const,
    position: { x, y },
    size: { width: 1, height: 1 },
  }))
  return { ...openPlan(null, []), size: { width, height: 10 }, things }
}

/**
 * The gaps of a metre matter, since tables that merely touch would already count as crowded.
 */
const loaded: Places = { 1: [0, 0], 2: [2, 0], 3: [4, 0] }

test.each<[string, Places, Places, Places, object?]>([
  ['moved another table', { 2: [2, 8] }, { 3: [4, 5] }, { 2: [2, 8], 3: [4, 5] }],
  ['added one', { 2: [2, 8] }, { 4: [6, 0] }, { 2: [2, 8], 4: [6, 0] }],
  ['added one, as I did', { 4: [6, 0] }, { 5: [8, 0] }, { 4: [6, 0], 5: [8, 0] }],
  [
    'moved the same table',
    { 2: [2, 8] },
    { 2: [9, 9] },
    { 2: [2, 8] },
    { clashes: [{ tile: { id: 2 }, place: { position: { x: 9, y: 9 } } }] },
  ],
  [
    'put another table on the same spot',
    { 2: [5, 5] },
    { 3: [5.5, 5] },
    { 2: [5, 5], 3: [5.5, 5] },
    { crowded: [{ tile: { id: 2 } }, { tile: { id: 3 } }] },
  ],
])('a drawing stays beside that of somebody who has %s', (_, mine, theirs, expected, told = {}) => {
  // Each side names only what it moved or added; its other tables stay as loaded.
  const [drawn, others] = [plan({ ...loaded, ...mine }), plan({ ...loaded, ...theirs })]
  const merged = mergePlans(plan(loaded), drawn, others)
  expect(merged.plan).toEqual(plan({ ...loaded, ...expected }))
  // Both lists must be empty unless the case tells otherwise.
  expect(merged).toMatchObject({ clashes: [], crowded: [], ...told })
})

test('a table taken off the plan stays off, and is told where somebody has moved it', () => {
  const without = plan({ 1: [0, 0], 3: [4, 0] })
  expect(mergePlans(plan(loaded), without, plan(loaded))).toMatchObject({
    plan: without,
    clashes: [],
  })
  const moved = plan({ ...loaded, 2: [2, 8] })
  const mine = mergePlans(plan(loaded), without, moved)
  expect(mine).toMatchObject({ plan: without, clashes: [{ place: { position: { y: 8 } } }] })
  // The other way round the table stays where the user moved it, and the missing place says that
  // the other one took it off.
  const theirs = mergePlans(plan(loaded), moved, without)
  expect(theirs).toMatchObject({ plan: moved, clashes: [{ tile: { id: 2 }, place: undefined }] })
})

test('a hall that was made smaller still holds what somebody has put at its far end', () => {
  // The table ends at 11.5 + 1 = 12.5, so the hall drawn 8 wide grows to 13 whole metres.
  const far = plan({ ...loaded, 4: [11.5, 0] }, 14)
  const { plan: merged } = mergePlans(plan(loaded, 14), plan(loaded, 8), far)
  expect(merged.size).toEqual({ width: 13, height: 10 })
  // Here both have changed the width of 14, one to 8 and one to 12, so the hall itself clashes.
  expect(mergePlans(plan(loaded, 14), plan(loaded, 8), plan(loaded, 12)).clashes).toEqual([
    { hall: { width: 12, height: 10 } },
  ])
})
