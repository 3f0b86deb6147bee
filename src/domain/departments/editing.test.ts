/*
 * Checks how a stored department becomes a draft, how the editing helpers change it and what is
 * finally sent, all without a server. Several cases start from one stored hall and spread it into
 * a copy before they change it, so the hall stays as it is for the next case. Forms are compared
 * as flat "key=value" texts, which pins the names of the fields and, where a whole list is
 * compared, their order. The last case passes drafts through mergeChanges, too, where tiles
 * without an id have to find the ones the server has stored.
 */
import { expect, test } from 'vitest'
import { mergeChanges } from '@/core/mergeChanges'
import {
  departmentForm,
  draftOf,
  makeHall,
  makeReception,
  newTile,
  sentDepartment,
  setViews,
  withRemovedTiles,
  type SettingsTile,
} from './editing'

/**
 * Spreading a FormData gives its pairs in the order in which they were appended, so toEqual checks
 * that order as well.
 */
const entries = (form: FormData) => [...form].map(([key, value]) => `${key}=${String(value)}`)

// Without an id, departmentForm leaves out both "id" and the second "name", and lists that are
// empty leave no field behind.
test('a new department with nothing but a name sends its defaults, in their order', () => {
  expect(entries(departmentForm({ ...draftOf(), name: 'Бар' }))).toEqual([
    'photo=null',
    'departmentViewDefault=tile',
    'departmentName=Бар',
    'allowAddTransactionsCheck=false',
    'allowCalculateCheck=false',
    'viewOtherAreaTerminal=false',
    'viewReportsOtherAreaODDS=false',
    'allowReception=false',
    'isStatus=false',
    'printer[id]=',
    'printer[ip]=https://127.0.0.1',
    'printer[port]=50210',
    'printer[status]=0',
  ])
})

/**
 * It has no position, so tileRow adds none unless a case puts one in. Several members are missing,
 * hence the cast.
 */
const table = { id: 5, tileTypeId: 'table', value: 'У окна', tileNumber: 0 } as SettingsTile
/**
 * The statuses' positions, 5 and 1, contradict their places in the list on purpose, to show which
 * of the two counts.
 */
const hall = draftOf({
  id: 3,
  name: 'Зал',
  departmentViewDefault: '',
  status: [
    { id: 8, name: 'Ждёт', position: 5 },
    { id: 9, name: 'Ест', position: 1 },
  ],
  tiles: [table],
  legalEntities: [{ legalEntityId: 7, name: 'ООО' }],
  employees: [{ userId: 4 }],
  allowCalculateCheck: 1 as never,
  printer: { id: 2, ip: '10.0.0.5/', port: '1', status: 1 },
})

test('a stored department keeps what its page has no field for', () => {
  const form = departmentForm({
    ...hall,
    tiles: [table, { ...newTile(), _id: 'x' }],
    legalEntities: [7, 0],
  })
  const sent = entries(form)
  expect(sent.slice(0, 5)).toEqual([
    'id=3',
    'photo=null',
    'departmentViewDefault=',
    'departmentName=Зал',
    'name=Зал',
  ])
  // statusRow numbers by place and ignores the position that was loaded: 5 and 1 go out as 1 and
  // 2, and the rows aren't sorted.
  expect(sent.filter((one) => one.startsWith('status'))).toEqual([
    'status[0][position]=1',
    'status[0][id]=8',
    'status[0][name]=Ждёт',
    'status[1][position]=2',
    'status[1][id]=9',
    'status[1][name]=Ест',
  ])
  expect(sent.filter((one) => one.startsWith('tiles[0]'))).toEqual([
    'tiles[0][id]=5',
    'tiles[0][tileTypeId]=table',
    'tiles[0][value]=У окна',
    'tiles[0][tileNumber]=0',
  ])
  // A new tile names its id all the same, as the text "null".
  expect(sent).toContain('tiles[1][id]=null')
  // tileRow takes _id out, which serves the page alone.
  expect(sent.join()).not.toContain('_id')
  // A right may come as the number 1, and a row without a choice is none.
  expect(sent).toContain('allowCalculateCheck=true')
  // The 0 is filtered out before the form is built, so the indexes have no gap.
  expect(sent.filter((one) => one.startsWith('legalEntities'))).toEqual(['legalEntities[0]=7'])
  // serviceAddress puts the scheme in front and drops the slash at the end.
  expect(sent).toContain('printer[ip]=https://10.0.0.5')
})

test('a tile that guests may not book is read so from a server that writes "0"', () => {
  // The text "0" is truthy in JavaScript; draftOf has to turn it into a real false, or the tile
  // would look bookable.
  const tiles = ['0', '1'].map((flag) => ({ ...table, isVisibleInBooking: flag as never }))
  const shown = draftOf({ tiles }).tiles.map(({ isVisibleInBooking }) => isVisibleInBooking)
  expect(shown).toEqual([false, true])
})

test('tiles that the server numbers go out in their order, a new one with them', () => {
  const numbered = (position: number) => ({ ...table, position })
  // One tile with a position is enough for tileRow to number the whole list by place: 2, none and
  // 1 become 1, 2 and 3.
  const { tiles } = sentDepartment({ ...hall, tiles: [numbered(2), newTile(), numbered(1)] })
  expect(tiles).toMatchObject([{ position: 1 }, { position: 2 }, { position: 3 }])
})

test('a reception sends neither tiles nor statuses, and keeps them until it is saved', () => {
  // makeReception and makeHall assign to the members of the draft itself, so they get a copy of
  // the hall.
  const reception = { ...hall, departmentViews: ['tile', 'schema', 'calendar'] as never }
  makeReception(reception)
  // Of the former views the calendar alone survives, and "reception" is added behind it.
  expect(reception.departmentViews).toEqual(['calendar', 'reception'])
  expect(reception.departmentViewDefault).toBe('reception')
  expect(entries(departmentForm(reception)).join()).not.toMatch(/tiles|status\[/)
  // sentDepartment empties the lists in its own result, so the draft can still be made a hall
  // again with its tiles.
  expect(reception.tiles).toHaveLength(1)

  makeHall(reception, { departmentViews: ['tile', 'list'], departmentViewDefault: 'list' as never })
  expect(reception).toMatchObject({ allowReception: false, departmentViews: ['tile', 'list'] })
  // Without former views makeHall falls back to the tiles, whatever the draft showed before.
  makeHall(reception)
  expect(reception).toMatchObject({ departmentViews: ['tile'], departmentViewDefault: 'tile' })
})

test('the first view that is left takes the place of the default one', () => {
  const draft = { ...hall, departmentViewDefault: 'tile' as const }
  setViews(draft, ['tile', 'calendar'])
  // A default that is still among the views stays, wherever it stands in the list.
  expect(draft.departmentViewDefault).toBe('tile')
  // The terminal has no list of its own.
  setViews(draft, ['list', 'calendar'])
  expect(draft.departmentViewDefault).toBe('calendar')
  // With "list" alone no view is fit to be the default, and it is left empty.
  setViews(draft, ['list'])
  expect(draft.departmentViewDefault).toBe('')
})

test('tiles that could not be removed come back to their places', () => {
  const tile = (id: number | null) => ({ ...newTile(), id })
  // Tile 1 is put in at place 0 and tile 2 at place 1, while 3 is found by its id. Going through
  // the stored list from its start keeps these places right, and the new tile ends up last.
  const tiles = withRemovedTiles([tile(1), tile(2), tile(3)], [tile(3), tile(null)])
  expect(tiles.map(({ id }) => id)).toEqual([1, 2, 3, null])
})

test('what a save without an answer has left there is not laid down a second time', () => {
  const added = { ...newTile(), value: 'Гамак' }
  const sent = { ...hall, tiles: [table, added], employees: [4, 5] }
  // draftOf expects the server's shape, so staff and entities, which the hall holds as bare ids,
  // are written as objects again. Employee 6 is in neither draft: somebody else has added him
  // meanwhile.
  const stored = draftOf({
    ...hall,
    tiles: [table, { ...table, id: 20, value: 'Гамак', seatsAmount: 0, isVisibleInBooking: true }],
    employees: [{ userId: 4 }, { userId: 5 }, { userId: 6 }],
    legalEntities: [{ legalEntityId: 7, name: 'ООО' }],
  })
  // Pressed again as it is, and after the new table was renamed.
  for (const [before, value] of [
    [hall, 'Гамак'],
    [sent, 'Качели'],
  ] as const) {
    // The new tile still has no id here, as the page never got the answer that would have told it.
    const edited = { ...sent, tiles: [table, { ...added, value }] }
    const { tiles, status, employees } = mergeChanges(before, edited, stored)
    // There are two tiles, not three: the one without an id takes over id 20 and keeps the name
    // from the page.
    expect(tiles.map(({ id, value: name }) => [id, name])).toEqual([
      [5, 'У окна'],
      [20, value],
    ])
    expect(status).toEqual(hall.status)
    // 5 is in both the draft and the stored department but comes once, and 6 isn't lost although
    // the draft doesn't name it.
    expect(employees).toEqual([4, 5, 6])
  }
})
