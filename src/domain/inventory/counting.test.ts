import { describe, expect, test } from 'vitest'
import {
  chosen,
  clashing,
  countedLine,
  finalAmount,
  followed,
  groupsOf,
  isRecounted,
  savedElsewhere,
  unsavedOf,
  withAmount,
  withTick,
  type Counts,
} from './counting'
import { makeInventoryRecord, type InventoryLine } from './records'

const lineOf = (source: object) =>
  makeInventoryRecord({ invDetail: [source as never] }).invDetail[0]!
const milk = lineOf({ id: 7, amount: '12.5', invAmount: null })
const readBefore = (line: InventoryLine, minutesAgo = 0) => ({
  at: Date.now() - minutesAgo * 60_000,
  lines: [line],
})

test('0 is a count, also when it comes from the server; an emptied field is none', () => {
  expect(lineOf({ id: 1, invAmount: 0 }).invAmount).toBe(0)
  expect(withAmount({}, milk, '0')).toMatchObject({ 7: { invAmount: 0 } })
  expect(withAmount({ 7: { invAmount: 3 } }, milk, '')).toEqual({})
  const saved = lineOf({ id: 7, invAmount: 4 })
  expect(withAmount({}, saved, '')).toMatchObject({ 7: { invAmount: null } })
})

test('the saved amount typed again is a count: somebody may have saved another one since', () => {
  const saved = lineOf({ id: 7, amount: 120, invAmount: 100 })
  const recount = withAmount(followed({}, [saved]), saved, '100')
  const now = { ...saved, invAmount: 9000 }
  expect(unsavedOf(followed(recount, [now]))).toMatchObject({ 7: { invAmount: 100 } })
  expect(savedElsewhere(now, recount)).toBe(9000)
  expect(clashing([now], recount)).toEqual([now])
  expect(clashing([now], chosen([now], recount))).toEqual([])
  expect(isRecounted(now, chosen([now], recount))).toBe(true)
  expect(isRecounted(now, withAmount(recount, now, '100'))).toBe(false)
})

describe('what comes and goes after a count is added to it', () => {
  const counted = followed(withAmount({}, milk, '12'), [milk])
  const ticked = followed(withTick({}, milk, true), [milk])
  const others = followed({}, [{ ...milk, invAmount: 11 }], readBefore(milk))

  test.each([
    ['a typed count', counted, 10.5, 10],
    ['a box that takes over the books', ticked, 10.5, 10.5],
    ['a colleague’s count that was seen at once', others, 10.5, 9],
    ['more sold than was counted', counted, 0.25, 0],
  ])('%s', (_, counts, amount, final) => {
    const invAmount = counts[7]!.invAmount
    expect(finalAmount({ ...milk, amount, invAmount }, counts)).toBe(final)
  })
})

test('a count is in doubt when goods could move before this device read the books', () => {
  const saved = { ...milk, invAmount: 11 }
  expect(followed({}, [saved])[7]).toMatchObject({ doubt: 'elsewhere' })
  expect(followed({}, [saved], readBefore({ ...milk, amount: 13 }))[7]).toMatchObject({
    doubt: 'elsewhere',
  })
  expect(followed({}, [saved], readBefore(milk))[7]!.doubt).toBeUndefined()
})

test.each([
  ['right after the books were read', 60, { books: 13 }],
  ['long after it and long before the connection is back', 150, { books: 12.5, doubt: 'offline' }],
  ['without the books having been read before', undefined, { books: 12.5, doubt: 'offline' }],
])('goods are counted offline, an hour ago, %s', (_, minutesAgo, known) => {
  const counts = { 7: { invAmount: 11, at: Date.now() - 3600_000 } }
  const before = minutesAgo && readBefore({ ...milk, amount: 13 }, minutesAgo)
  expect(followed(counts, [milk], before || undefined)[7]).toEqual({ ...counts[7], ...known })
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
  expect(countedLine(milk, withTick(kept, milk, false)).invAmount).toBe(held)
})

test('what was typed after a tick stays when the tick goes', () => {
  const typed = withAmount(withTick({}, milk, true), milk, '11')
  expect(countedLine(milk, typed).checked).toBe(true)
  expect(countedLine(milk, withTick(typed, milk, false)).invAmount).toBe(11)
})

test('only neighbours share a heading', () => {
  const lines = ['A', 'A', 'B', 'A'].map((path, id) => lineOf({ id, path }))
  expect(groupsOf(lines).map((group) => [group.path, group.lines.length])).toEqual([
    ['A', 2],
    ['B', 1],
    ['A', 1],
  ])
})
