import { expect, it } from 'vitest'
import { mergeChanges } from './mergeChanges'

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
