import { expect, test } from 'vitest'
import { countedLine, groupsOf, withAmount, withTick, type Counts } from './counting'
import { makeInventoryRecord } from './records'

const lineOf = (source: object) =>
  makeInventoryRecord({ invDetail: [source as never] }).invDetail[0]!
const milk = lineOf({ id: 7, amount: '12.5', invAmount: null })

test('0 is a count, also when it comes from the server; an emptied field is none', () => {
  expect(lineOf({ id: 1, invAmount: 0 }).invAmount).toBe(0)
  expect(withAmount({}, milk, '0')).toEqual({ 7: { invAmount: 0 } })
  expect(withAmount({ 7: { invAmount: 3 } }, milk, '')).toEqual({})
  expect(withAmount({}, lineOf({ id: 7, invAmount: 4 }), '')).toEqual({ 7: { invAmount: null } })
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
