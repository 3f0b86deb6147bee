/*
 * Checks the rules for editing the price list: what a new folder or position starts with, what
 * keeps a position from being saved, and when time can be sold. Records are built with the same
 * functions that the program uses, then changed in one respect, so that a failing case points to
 * one rule. The last test follows a position into the form that is sent.
 */
import { expect, test } from 'vitest'
import {
  canSavePosition,
  faultyParts,
  newFolderIn,
  newPositionIn,
  ownLegalEntity,
  taxesOf,
  type PositionPart,
} from './editing'
import { positionForm } from './forms'
import {
  makeMenuFolder,
  makeMenuPosition,
  makePriceTimeRange,
  PriceType,
  type MenuPosition,
} from './priceList'
import { canSellByTime, newRange, withNextStep } from './timePrice'

const none = { legalEntityId: '' } as const
/**
 * One sound step, from 0 to 60 minutes, which the cases below spoil one figure at a time.
 */
const step = { timeStart: 0, timeEnd: 60, price: 4, durationUnitId: 1 }
const range = (...steps: object[]) => makePriceTimeRange({ priceTime: steps as never })

const at = (timeRangeStart: string, timeRangeEnd: string) => ({
  ...range(step),
  timeRangeStart,
  timeRangeEnd,
})

test('a step goes on where the last one ends, also after figures that came as text', () => {
  // The end is the text '60': joined as text it would give '601', but the next step has to run
  // from 60 to 61.
  const next = withNextStep(range({ ...step, timeEnd: '60' }))
  expect(next.priceTime[1]).toMatchObject({ timeStart: 60, timeEnd: 61, durationUnitId: 0 })
  expect(withNextStep(range()).priceTime).toMatchObject([{ timeStart: 0, timeEnd: 1 }])
})

// The first group does without times of the day; one that follows needs both. 22:00 to 06:00 runs
// past midnight, and a group may begin at 06:00 where that one ends, but 23:00 to 05:00 lies
// within it and is refused.
test.each([
  ['nothing', [], false],
  ['a group without steps', [range()], false],
  ['a step that was just added', [newRange()], false],
  ['an end before its start', [range({ ...step, timeStart: 70 })], false],
  ['whole steps', [range(step)], true],
  ['a price that would be cut down', [range({ ...step, price: 1.234 })], false],
  ['minutes that no step counts', [range(step, { ...step, timeStart: 90, timeEnd: 120 })], false],
  ['a second group without times', [range(step), range(step)], false],
  ['half a time of the day', [range(step), at('07:00', '')], false],
  ['a time of the day', [range(step), at('22:00', '06:00'), at('06:00', '08:00')], true],
  ['a time within another one', [range(step), at('22:00', '06:00'), at('23:00', '05:00')], false],
  ['the same time twice', [range(step), at('07:00', '09:00'), at('07:00', '09:00')], false],
])('time is sold for %s: %s', (_, ranges, expected) => {
  expect(canSellByTime(ranges)).toBe(expected)
})

test('a new position takes over the terms of its folder, and can be saved with a name', () => {
  const folder = makeMenuFolder({
    id: 4,
    departmentId: [3],
    taxRateId: 2,
    legalEntityId: 7,
    canChangeQuantity: true,
  })
  const position = newPositionIn([folder], 4, { legalEntityId: 1 })
  // Pushing into the position's list shows that it has a list of its own: the folder must keep
  // [3].
  position.departmentId.push(5)
  expect(position).toMatchObject({ taxRateId: 2, legalEntityId: 7, canChangeQuantity: true })
  expect(folder.departmentId).toEqual([3])
  expect(canSavePosition(position)).toBe(false)
  expect(canSavePosition({ ...position, positionName: 'Чай' })).toBe(true)
  // Parent 1 isn't above the root's id, and positions can't lie at the top.
  expect(canSavePosition({ ...position, positionName: 'Чай', parentFolderId: 1 })).toBe(false)
  // A name may have 255 characters, so 256 are one too many.
  expect(canSavePosition({ ...position, positionName: 'я'.repeat(256) })).toBe(false)
})

test.each<[PositionPart, Partial<MenuPosition>]>([
  ['price', { price: 1e9 }],
  ['price', { price: 249.999 }],
  ['price', { priceTypeId: PriceType.dynamic }],
  ['terms', { legalEntityId: '' }],
  ['terms', { durationBooking: true, durationAmount: 1.5 }],
  ['stock', { stockWriteOff: [{ stockId: 5, amount: 0 }] as never }],
])('a fault is known by its tab: %s', (part, change) => {
  // The folder's entity 7 wins over the empty one of the seller, so the position starts sound and
  // only `change` can bring in a fault.
  const position = newPositionIn([makeMenuFolder({ id: 4, legalEntityId: 7 })], 4, none)
  expect(faultyParts({ ...position, positionName: 'Чай', ...change })).toEqual([part])
})

test('a folder at the top begins with the taxes of its legal entity', () => {
  const entity = { id: 7, taxRateId: 3, taxFormId: 1 }
  const seller = { legalEntityId: 7, ...taxesOf(7, [entity], []) }
  // No folder has the id 1 here, so there is nothing to inherit from and the seller's terms are
  // used.
  const folder = newFolderIn([], 1, seller)
  expect(folder).toMatchObject({ legalEntityId: 7, taxRateId: 3, taxFormId: 1 })
  // Others than its owner know them from what it sells already.
  expect(taxesOf(7, [], [folder])).toEqual({ taxRateId: 3, taxFormId: 1 })
  expect(taxesOf(8, [entity], [folder])).toBeUndefined()
})

test('what lies at the top is sold by an entity of this cafe', () => {
  const entries = [{ legalEntityId: 1 }, { legalEntityId: 2 }]
  // The cafe's own entity 2 goes before entity 1, which stands first in the entries. Without a
  // match the first entry is taken, and without entries the result is empty.
  expect(ownLegalEntity(entries, [{ id: 2 }])).toBe(2)
  expect(ownLegalEntity(entries, [])).toBe(1)
  expect(ownLegalEntity([], [])).toBe('')
})

test('time has no price a piece, and a barcode keeps its zeros', () => {
  const position = makeMenuPosition({
    priceTypeId: 2,
    price: 150,
    barcode: [{ value: '012' }, { value: ' ' }] as never,
  })
  // The price of 150 has to go out as 0, since this position is sold by time. The blank barcode is
  // left out, while '012' stays text.
  const form = Object.fromEntries(positionForm(position))
  expect(form).toMatchObject({ price: '0', 'barcode[0][value]': '012' })
  expect(form).not.toHaveProperty('barcode[1][value]')
})
