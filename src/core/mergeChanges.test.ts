/*
 * Shows by example how three states of the same data are merged: what was loaded, what was edited
 * here, and what the server holds now. Changes from both sides are kept; where both changed one
 * value, the edited one wins and the pair goes into `clashes`. Much of it concerns lists whose
 * rows came back with new ids, and saves that were done though their answer was lost. `hasArrived`
 * and `holds` answer the related question whether a change is already stored.
 */
import { describe, expect, it } from 'vitest'
import { hasArrived, holds, mergeChanges, type Clash } from './mergeChanges'

// Each row gives loaded, edited, fresh and expected. In the list of numbers one side has removed 2
// and the other 3, so 1 and 4 remain.
it.each([
  ['an untouched field', { a: 1, b: 1 }, { a: 1, b: 2 }, { a: 5, b: 1 }, { a: 5, b: 2 }],
  [
    'an entry of a list',
    [{ id: 1, price: 10, name: 'x' }, { id: 2 }],
    [{ id: 1, price: 12, name: 'x' }, { id: 2 }],
    [{ id: 1, price: 10, name: 'y' }, { id: 2 }, { id: 3 }],
    [{ id: 1, price: 12, name: 'y' }, { id: 2 }, { id: 3 }],
  ],
  ['entries removed on both sides', [1, 2, 3, 4], [1, 3, 4], [1, 2, 4], [1, 4]],
  [
    'a new entry without an id',
    [{ id: 1 }],
    [{ id: 1 }, { id: 0, _id: 'n' }],
    [{ id: 1 }, { id: 7 }],
    [{ id: 1 }, { id: 0, _id: 'n' }, { id: 7 }],
  ],
  ['an emptied value', { a: { b: 'x', c: 1 } }, { a: null }, { a: { b: 'y', c: 1 } }, { a: null }],
])('keeps what others have changed beside %s', (_, loaded, edited, fresh, expected) => {
  expect(mergeChanges<unknown>(loaded, edited, fresh)).toEqual(expected)
})

// An entry with id 0 has no id from the server yet, so it is known by its content: `seats` 4
// equals '4', while `_id` and the additional `number` don't count.
it('lays a new entry down once when it is stored already', () => {
  const table = { id: 0, _id: 'n', name: 'Стол 9', seats: 4 }
  const stored = { id: 7, _id: 'x', name: 'Стол 9', seats: '4', number: 9 }
  const merged = (edited: object[]) =>
    mergeChanges<unknown>([{ id: 1 }], edited, [{ id: 1 }, stored])
  // The stored entry stays, with its id 7; keeping the new one as well would create the table
  // twice.
  expect(merged([{ id: 1 }, table])).toEqual([{ id: 1 }, stored])
  // Two of a kind were added, and one has arrived.
  const second = { ...table, _id: 'm' }
  // One stored entry accounts for one new entry only, so the second is still to be saved.
  expect(merged([{ id: 1 }, table, second])).toEqual([{ id: 1 }, stored, second])
})

it('knows the rows of a list that the server has written anew', () => {
  const loaded = [
    { id: 1, price: 10, unit: 1 },
    { id: 2, price: 20, unit: 1 },
  ]
  const edited = [{ id: 1, price: 12, unit: 1 }]
  const fresh = [
    { id: 7, price: '10.00', unit: 1 },
    { id: 8, price: '20.00', unit: 1 },
    { id: 9, price: '30.00', unit: 1 },
  ]
  const merged = mergeChanges<unknown>(loaded, edited, fresh)
  expect(merged).toEqual([{ id: 7, price: 12, unit: 1 }, fresh[2]])
})

it('knows a row of such a list that others have changed, and the rows within it', () => {
  // The inner ids follow from the outer one, so a range written anew has new ids on both levels,
  // while `from` stays.
  const range = (id: number, ...prices: number[]) => ({
    id,
    steps: prices.map((price, place) => ({ id: id * 10 + place, price, from: place })),
  })
  const clashes: Clash[] = []
  const merge = (mine: unknown[], theirs: unknown[]) =>
    mergeChanges<unknown>([range(1, 4, 3), range(2, 5)], mine, theirs, clashes)
  const fresh = [range(7, 4, 2), range(8, 5)]
  expect(merge([range(1, 6, 3), range(2, 5)], fresh)).toEqual([range(7, 6, 2), range(8, 5)])
  expect(clashes).toEqual([])
  // Now both have changed the second step from 3, to 9 and to 2. Mine is kept, and the clash names
  // both.
  expect(merge([range(1, 4, 9), range(2, 5)], fresh)).toEqual([range(7, 4, 9), range(8, 5)])
  expect(clashes).toEqual([{ mine: 9, theirs: 2 }])
  // My last save was done, and its answer lost.
  const added = { id: 0, _id: 'n', steps: [{ id: 0, price: 1, from: 0 }] }
  // The server already holds my 6 and the added range, under id 9, so merging must not add that
  // range again.
  const stored = [range(7, 6, 3), range(8, 5), range(9, 1)]
  expect(merge([range(1, 6, 3), range(2, 5), added], stored)).toMatchObject(stored)
})

describe('a list in a list that the server has written anew', () => {
  const prices = (id: number, ...sums: number[]) => [
    { id, prices: sums.map((price, index) => ({ id: id * 10 + index, price, to: index + 1 })) },
  ]
  // My one change is the first price, from 10 to 12; the rows below vary what the server holds.
  const [loaded, mine] = [prices(1, 10, 20), prices(1, 12, 20)]

  it.each([
    ['nobody else has changed it', prices(7, 10, 20), prices(7, 12, 20), []],
    ['the change has arrived', prices(7, 12, 20), prices(7, 12, 20), []],
    ['others have changed it elsewhere', prices(7, 10, 25), prices(7, 12, 25), []],
    ['others have changed the same', prices(7, 11, 20), prices(7, 12, 20), [[12, 11]]],
  ])('is changed once where %s', (_, fresh, merged, told) => {
    const clashes: Clash[] = []
    expect(mergeChanges(loaded, mine, fresh, clashes)).toEqual(merged)
    expect(clashes.map((clash) => [clash.mine, clash.theirs])).toEqual(told)
  })

  it('is known to have arrived', () => {
    // New ids don't matter: the price of 12 is there. With 10 still stored the change is missing.
    expect(hasArrived(loaded, mine, prices(7, 12, 20))).toBe(true)
    expect(hasArrived(loaded, mine, prices(7, 10, 20))).toBe(false)
  })
})

const phone = (id: number, name: string, phone: string, email = '') => ({ id, name, phone, email })
const anna = phone(1, 'Анна', '1')

it.each([
  // He has corrected the same row, and added one.
  [
    '12',
    [phone(7, 'Анна', '1', 'a@b'), phone(8, 'Борис', '2')],
    [phone(7, 'Анна', '12', 'a@b'), 8],
  ],
  // He has put somebody else in its place.
  ['12', [phone(8, 'Борис', '2')], [phone(1, 'Анна', '12'), 8]],
  // Both have typed the same, or my last save was done and its answer lost.
  ['12', [phone(8, 'Анна', '12')], [8]],
  // It is gone, and what he has made of it isn't.
  [undefined, [phone(7, 'Анна', '1')], []],
  [undefined, [phone(7, 'Анна', '3')], [7]],
])(
  'finds my row (%s) in a list that was written anew, and leaves his alone',
  (mine, fresh, all) => {
    const clashes: Clash[] = []
    const edited = mine ? [{ ...anna, phone: mine }] : []
    const rowOf = (row: unknown) =>
      typeof row === 'number' ? fresh.find(({ id }) => id === row) : row
    expect(mergeChanges<unknown>([anna], edited, fresh, clashes)).toEqual(all.map(rowOf))
    // Even where my row and his both remain, nobody has set the same value differently.
    expect(clashes).toEqual([])
  },
)

// Equal content isn't enough when the edited entry has an id of its own: 3 and 5 remain two
// folders, whether the list was empty at loading or held a third one.
it('takes no row for another one whose id the form has chosen', () => {
  const folder = (id: number) => ({ id, amount: 10, amountType: 'percent' })
  const merge = (loaded: unknown[]) => mergeChanges(loaded, [folder(3)], [folder(5)])
  expect(merge([])).toEqual([folder(3), folder(5)])
  expect(merge([folder(2)])).toEqual([folder(3), folder(5)])
})

// The other row shares some values with mine, such as the post or the unit, but differs in those
// that tell it apart. Taking it for mine would write my amount into somebody else's row.
it.each([
  [
    'person',
    { id: 1, name: 'Ольга', phone: '1', post: 'Менеджер' },
    { id: 5, name: 'Олег', phone: '2' },
  ],
  ['goods', { _id: '1', stockId: 1, amount: 2, unit: 'г', unitId: 3 }, { _id: '4', stockId: 4 }],
])('leaves a new row alone that stands in the place of mine: another %s', (_, loaded, other) => {
  const [mine, theirs] = [
    { ...loaded, amount: 7 },
    { ...loaded, ...other },
  ]
  expect(mergeChanges([loaded], [mine], [theirs])).toEqual([mine, theirs])
})

// Folders 3 and 4 differ only by id. Removing 3 must not take 4 along, which was added meanwhile
// and goes to the end.
it('keeps what others have added beside an entry like the one that was removed', () => {
  const folder = (id: number) => ({ id, amount: 10 })
  const merged = mergeChanges(
    [folder(3), folder(5)],
    [folder(5)],
    [folder(3), folder(4), folder(5)],
  )
  expect(merged).toEqual([folder(5), folder(4)])
})

// Both set the name to 'b', so that is no clash, and only they touched the city. The phone alone
// was set to two values.
it('names what two people have set to different values, and nothing else', () => {
  const loaded = { name: 'a', phone: '1', city: 'x' }
  const mine = { name: 'b', phone: '2', city: 'x' }
  const clashes: Clash[] = []
  const theirs = { name: 'b', phone: '3', city: 'y' }
  expect(mergeChanges(loaded, mine, theirs, clashes)).toEqual({ name: 'b', phone: '2', city: 'y' })
  // A server cuts off the blanks at a text's ends.
  mergeChanges({ name: 'Латте ' }, { name: 'Раф' }, { name: 'Латте' }, clashes)
  // The second merge added nothing: 'Латте ' and 'Латте' count as the same, so the name was
  // changed here only.
  expect(clashes).toEqual([{ mine: '2', theirs: '3' }])
})

// Stored comes first, then sent. Fields that only the stored side has are ignored, and '10.00'
// equals 10 as null equals ''. A field or list entry that was sent but isn't stored makes it
// false, and so does a different id of a nested entity.
it.each([
  [
    { name: 'Чай ', price: '10.00', note: null, extra: 1 },
    { name: 'Чай', price: 10, note: '' },
    true,
  ],
  [{ name: 'Чай', price: 12 }, { name: 'Чай', price: 10 }, false],
  [{ name: 'Чай', lines: [{ id: 4, amount: 2 }] }, { name: 'Чай', lines: [{ amount: 2 }] }, true],
  [{ name: 'Чай', lines: [] }, { name: 'Чай', lines: [{ amount: 2 }] }, false],
  [{ id: 5, entity: { id: 2 } }, { id: 0, entity: { id: 3 } }, false],
  [{ id: 5 }, { id: 0, name: 'Чай' }, false],
])('%j holds what was sent as %j: %s', (stored, sent, isHeld) => {
  expect(holds(stored, sent)).toBe(isHeld)
})
