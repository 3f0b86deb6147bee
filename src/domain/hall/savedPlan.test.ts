/*
 * Plans go through opening and saving as whole objects, first a sound one that must come back
 * equal, then ones with damaged, missing or textual parts. The entries are built from one valid
 * round table by overriding single fields, so each case differs in just the part it is about. The
 * tiles passed in stand for the department's tables, and entries find theirs by number.
 */
import { expect, test, vi } from 'vitest'
import type { EditorTile, HallSchema } from '../departments/hallSchema'
import { openPlan, savedPlan } from './savedPlan'

const tiles = [1, 2, 3].map((id) => ({ id, name: `Стол ${id}` }) as EditorTile)
const round = {
  entityType: 1,
  resizingType: 1,
  position: { x: 1.234, y: 0.1 },
  size: { height: 1.5, width: 1.5 },
  tileId: 1,
}
const quad = { ...round, resizingType: 2, size: { height: 0.7, width: 2 }, tileId: 2 }
const saved = (entities: unknown[], rest = {}) => ({ version: 1, entities, ...rest }) as HallSchema

test('a plan that is opened and saved again is the same to the last centimetre', () => {
  // The same quad stands here twice, so the ids must come from the places in the list, not from
  // the tiles.
  const plan = saved([round, quad, quad], {
    settings: { size: { height: 3, width: 60 } },
    displayOptions: {
      tile: { showTitle: false, showNumber: true, showNumberOfSeats: true },
      employee: { showPhoto: true, showFullName: false },
      checkInformation: { showTime: true, showAmount: true, showNumberOfCustomers: false },
    },
  })
  const opened = openPlan(plan, tiles)
  expect(opened.things.map(({ id }) => id)).toEqual([0, 1, 2])
  expect(savedPlan(opened)).toEqual(plan)
})

test('what can’t be read is told on the console and left out, the rest opens', () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Each entry fails at a different check, and the messages come in the order of the entries. The
  // last one opens: a circle of 1 by 2 m shrinks to its shorter side.
  const opened = openPlan(
    saved([
      { ...round, entityType: 404 },
      { ...round, resizingType: 3 },
      { ...round, tileId: 17 },
      { ...round, position: { x: 'here' } },
      null,
      { ...round, size: { height: 2, width: 1 } },
    ]),
    tiles,
  )
  expect(told.mock.calls.flat()).toEqual([
    'There are no entities like 404!',
    'No object with type "IResizable" for type 3!',
    'No tile id found: 17',
    'No place for the tile: 1',
    'There are no entities like undefined!',
  ])
  // The id is 5 because entries that were left out still count.
  expect(opened.things).toMatchObject([{ id: 5, size: { height: 1, width: 1 } }])
})

test('a damaged plan keeps its tables and a size that can be drawn', () => {
  const texts = { ...quad, position: { x: '4.5', y: '2' }, size: { width: '2', height: '0.7' } }
  // 100 000 m is cut to 100, and a text is read as a number.
  const settings = { size: { width: 100_000, height: '9' } }
  expect(openPlan(saved([texts], { settings }), tiles)).toMatchObject({
    size: { width: 100, height: 9 },
    things: [{ position: { x: 4.5, y: 2 }, size: { width: 2, height: 0.7 } }],
  })
})

test('a lost hall size still holds all tables, lost options show everything', () => {
  // The table ends at 30.5 + 2 = 32.5 m, so the width is rounded up to 33, while the height falls
  // back to 10.
  const far = { ...quad, position: { x: 30.5, y: 2 } }
  expect(openPlan(saved([far]), tiles)).toMatchObject({
    size: { width: 33, height: 10 },
    displayOptions: { tile: { showTitle: true }, checkInformation: { showAmount: true } },
  })
  expect(openPlan(null, tiles)).toMatchObject({ size: { width: 10, height: 10 }, things: [] })
})
