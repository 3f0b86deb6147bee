/*
 * Checks which typed texts count as a day, and which year completes one typed without it, under a
 * faked clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readDay } from './calendar'

beforeEach(() => vi.useFakeTimers({ now: new Date('2027-03-05T12:00:00Z') }))
afterEach(() => vi.useRealTimers())

// 31 February is refused, not rolled over into March.
test.each([
  ['05.03.2027', '2027-03-05'],
  ['5/3/27', '2027-03-05'],
  ['05032027', '2027-03-05'],
  ['5.3', '2027-03-05'],
  ['5.3.', '2027-03-05'],
  ['12.7.85', '1985-07-12'],
  ['2027-03-05', '2027-03-05'],
  ['31.02.2027', undefined],
  ['5', undefined],
  ['5.3.202', undefined],
  ['tomorrow', undefined],
])('%s is typed for %s', (text, day) => expect(readDay(text)).toBe(day))

// Without a limit, 30.12 typed on 3 January means the coming December, though the past one is four
// days away; a limit of that same day turns it to the past.
test.each([
  ['2026-12-30', '2.1', undefined, '2027-01-02'],
  ['2026-12-30', '2.1', '2026-12-30', '2026-01-02'],
  ['2027-01-03', '30.12', '2027-01-03', '2026-12-30'],
  ['2027-01-03', '30.12', undefined, '2027-12-30'],
  // The field refuses it, and says so.
  ['2027-03-05', '6.3', '2027-03-05', '2027-03-06'],
])('on %s %s is the near one, up to %s', (now, text, maxDate, day) => {
  vi.setSystemTime(new Date(`${now}T12:00:00Z`))
  expect(readDay(text, maxDate)).toBe(day)
})
