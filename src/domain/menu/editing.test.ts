import { expect, test } from 'vitest'
import { canSavePosition, newPositionIn, ownLegalEntity } from './editing'
import { positionForm } from './forms'
import { makeMenuFolder, makeMenuPosition, makePriceTimeRange } from './priceList'
import { canSellByTime, newRange, withNextStep } from './timePrice'

const step = { timeStart: 0, timeEnd: 60, price: 4, durationUnitId: 1 }
const range = (...steps: object[]) => makePriceTimeRange({ priceTime: steps as never })

test('a step goes on where the last one ends, also after figures that came as text', () => {
  const next = withNextStep(range({ ...step, timeEnd: '60' }))
  expect(next.priceTime[1]).toMatchObject({ timeStart: 60, timeEnd: 61, durationUnitId: 0 })
  expect(withNextStep(range()).priceTime).toMatchObject([{ timeStart: 0, timeEnd: 1 }])
})

test.each([
  ['nothing', [], false],
  ['a group without steps', [range()], false],
  ['a step that was just added', [newRange()], false],
  ['an end before its start', [range({ ...step, timeStart: 70 })], false],
  ['whole steps', [range(step)], true],
  ['half a time of the day', [range(step), { ...range(step), timeRangeStart: '07:00' }], false],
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
  const position = newPositionIn([folder], 4, 1)
  position.departmentId.push(5)
  expect(position).toMatchObject({ taxRateId: 2, legalEntityId: 7, canChangeQuantity: true })
  expect(folder.departmentId).toEqual([3])
  expect(canSavePosition(position)).toBe(false)
  expect(canSavePosition({ ...position, positionName: 'Чай' })).toBe(true)
  expect(canSavePosition({ ...position, positionName: 'Чай', parentFolderId: 1 })).toBe(false)
  expect(canSavePosition({ ...position, positionName: 'я'.repeat(256) })).toBe(false)
})

test('what lies at the top is sold by an entity of this cafe', () => {
  const entries = [{ legalEntityId: 1 }, { legalEntityId: 2 }]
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
  const form = Object.fromEntries(positionForm(position))
  expect(form).toMatchObject({ price: '0', 'barcode[0][value]': '012' })
  expect(form).not.toHaveProperty('barcode[1][value]')
})
