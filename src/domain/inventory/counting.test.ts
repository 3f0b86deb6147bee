/*
 * Follows the counts of an inventory through typing, ticking and news from other devices. Counts
 * are kept by line id next to the saved lines, and each function returns the counts to go on with,
 * so the tests chain them. Feeding in fresh lines with followed is what lets later calls tell a
 * colleague's count from one's own, and a moved book amount from the one at counting.
 */
import { expect, test } from 'vitest'
import {
  chosen,
  clashing,
  countedLine,
  followed,
  groupsOf,
  isInDoubt,
  isRecounted,
  savedElsewhere,
  unsavedOf,
  withAmount,
  withMovement,
  withTick,
  type Counts,
} from './counting'
import { makeInventoryRecord } from './records'

const lineOf = (source: object) =>
  makeInventoryRecord({ invDetail: [source as never] }).invDetail[0]!
const milk = lineOf({ id: 7, amount: '12.5', invAmount: null })

test('0 is a count, an emptied field is none', () => {
  expect(withAmount({}, milk, '0')).toMatchObject({ 7: { invAmount: 0 } })
  // With nothing saved, emptying the field removes the entry; with 4 saved, emptying is a change
  // of its own and is held as null.
  expect(withAmount({ 7: { invAmount: 3, books: 12.5 } }, milk, '')).toEqual({})
  const saved = lineOf({ id: 7, invAmount: 4 })
  expect(withAmount({}, saved, '')).toMatchObject({ 7: { invAmount: null } })
})

test('the saved amount typed again is a count: somebody may have saved another one since', () => {
  const saved = lineOf({ id: 7, amount: 120, invAmount: 100 })
  // Typing 100 over a saved 100 must leave an entry. When 9000 arrives from elsewhere, it is that
  // entry which keeps the 100 unsaved and makes the line clash until one is chosen.
  const recount = withAmount(followed({}, [saved]), saved, '100')
  const now = { ...saved, invAmount: 9000 }
  expect(unsavedOf(followed(recount, [now]))).toMatchObject({ 7: { invAmount: 100 } })
  expect(savedElsewhere(now, recount)).toBe(9000)
  expect(clashing([now], recount)).toEqual([now])
  expect(clashing([now], chosen([now], recount))).toEqual([])
  expect(isRecounted(now, chosen([now], recount))).toBe(true)
  expect(isRecounted(now, withAmount(recount, now, '100'))).toBe(false)
})

// The books go from 12.5 to 10.5, so 2 comes off each count: 12 becomes 10 and 11 becomes 9. A
// count of 1 ends at 0, not below.
test.each([
  ['a typed count', withAmount({}, milk, '12'), 12, 10],
  ['a ticked box', withTick({}, milk, true), 12.5, 10.5],
  ['a colleague’s count', followed({}, [{ ...milk, invAmount: 11 }]), 11, 9],
  ['more sold than was counted', withAmount({}, milk, '1'), 1, 0],
])('%s stands, and beside it what the books have moved since', (_, counts, counted, moved) => {
  const line = { ...milk, invAmount: counted }
  const later = { ...line, amount: 10.5 }
  // While the books stand as they did at counting, there is no second figure to show.
  expect(withMovement(line, followed(counts, [line]))).toBeUndefined()
  const now = followed(counts, [later])
  expect(countedLine(later, now).invAmount).toBe(counted)
  expect(withMovement(later, now)).toBe(moved)
})

test('only counts of other devices are in doubt', () => {
  const line = { ...milk, invAmount: 11 }
  expect(isInDoubt(line, followed({}, [line]))).toBe(true)
  // The same amount typed here is the user's own count, even though the saved line equals it.
  expect(isInDoubt(line, followed(withAmount({}, milk, '11'), [line]))).toBe(false)
})

test.each([
  ['an empty field', [], null],
  ['a typed amount', ['3,25'], 3.25],
])('a tick by mistake brings back %s', (_name, typed, held) => {
  const before = typed.reduce<Counts>((counts, text) => withAmount(counts, milk, text), {})
  const ticked = withTick(before, milk, true)
  expect(countedLine(milk, ticked)).toMatchObject({ invAmount: 12.5, checked: true })
  // The device keeps it as text meanwhile.
  const kept = JSON.parse(JSON.stringify(ticked)) as Counts
  // The amount from before the tick has to survive the way through JSON, an empty field included.
  expect(countedLine(milk, withTick(kept, milk, false)).invAmount).toBe(held)
})

test('what was typed after a tick stays when the tick goes', () => {
  // Typing over a ticked line keeps the tick but replaces the amount, so unticking has nothing to
  // bring back.
  const typed = withAmount(withTick({}, milk, true), milk, '11')
  expect(countedLine(milk, typed).checked).toBe(true)
  expect(countedLine(milk, withTick(typed, milk, false)).invAmount).toBe(11)
})

test('only neighbours share a heading', () => {
  const lines = ['A', 'A', 'B', 'A'].map((path, id) => lineOf({ id, path }))
  // The second run of A opens a group of its own, which keeps the lines in their order.
  expect(groupsOf(lines).map((group) => [group.path, group.lines.length])).toEqual([
    ['A', 2],
    ['B', 1],
    ['A', 1],
  ])
})
