/*
 * Checks file names read from "content-disposition" headers: filename*= is passed over for a plain
 * filename=, and a header without one gives undefined.
 */
import { expect, it } from 'vitest'
import { fileNameIn } from './download'

it.each([
  ['attachment; filename="Клиенты; май.xlsx"; size=3', 'Клиенты; май.xlsx'],
  ['attachment; filename=odds.xlsx; size=3', 'odds.xlsx'],
  ['attachment; filename*=UTF-8\'\'x; filename="a \\"b\\".csv"', 'a "b".csv'],
  ['attachment', undefined],
  [null, undefined],
])('reads the name in %s', (header, name) => {
  expect(fileNameIn(header)).toBe(name)
})
