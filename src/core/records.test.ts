/*
 * Runs `withDefaults` on answers whose values often differ in type from their defaults.
 */
import { expect, it } from 'vitest'
import { withDefaults } from './records'

it.each([
  ['a figure as text', { sum: '1.00' }, { sum: 1 }],
  ['a text that is no figure', { sum: '0f3a-1' }, { sum: '0f3a-1' }],
  ['a figure of nothing as text', { sum: '0.00' }, { sum: 5 }],
  ['a yes or no as text', { isOpen: '1', isOn: '0' }, { isOpen: true, isOn: false }],
  ['a no as text', { isOpen: '0' }, { isOpen: false }],
  ['nothing for a list', { rows: null }, { rows: [] }],
  ['digits that are a name', { inn: '7701234567' }, { inn: '7701234567' }],
  ['digits of a text', { phone: '79001234567' }, { phone: '79001234567' }],
])('reads %s', (_, answer, read) => {
  // `isOn` starts as true to show that a given '0' still switches it off; `sum` starts at 5, so
  // '0.00' becomes 0, counts as nothing and yields 5.
  const defaults = { sum: 5, isOpen: false, isOn: true, rows: [], inn: 0, phone: '' }
  expect(withDefaults(answer, defaults, { texts: ['inn'] })).toEqual({ ...defaults, ...read })
})
