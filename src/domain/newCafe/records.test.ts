/*
 * Checks when the form of a new cafe may be sent and what then goes out. Each case spreads its
 * changes over one complete form, so the changes alone decide the outcome.
 */
import { expect, test } from 'vitest'
import { isComplete, makeNewCafeForm, newCafeBody } from './records'

/**
 * The name has exactly the 255 characters that are allowed, so one more letter must fail.
 */
const whole = makeNewCafeForm({
  legalEntityId: [3, 0, 4],
  typeId: 1,
  cafeName: 'Я'.repeat(255),
  internalName: 'Дом',
  phoneCafe1: '79160000000',
  timezone: 'Europe/Moscow',
  country: 'Россия',
  region: 'Область',
  city: 'г Заречье',
  street: 'ул Полевая',
  house: 'д 9',
  index: '100000',
})

test.each([
  [{}, true],
  [{ cafeName: 'Я'.repeat(256) }, false],
  [{ typeId: 0 }, false],
  [{ internalName: '' }, false],
  [{ house: '' }, false],
  [{ phoneCafe1: '87916' }, false],
  [{ phoneCafe2: '7' }, false],
  [{ phoneCafe2: '', area: '', lat: '' }, true],
])('a form with %j may be sent: %s', (changes, expected) => {
  expect(isComplete({ ...whole, ...changes })).toBe(expected)
})

test('rows without a choice stay behind, the address goes out in one line', () => {
  expect(newCafeBody(whole)).toMatchObject({
    legalEntityId: [3, 4],
    address: 'Россия, Область, г Заречье, ул Полевая д 9',
  })
  // Coordinates are emptied for a country other than the one the form starts with, even when they
  // are filled in.
  const moved = { ...whole, country: 'Казахстан', lat: 55, lon: 37 }
  expect(newCafeBody(moved)).toMatchObject({ lat: '', lon: '' })
})
