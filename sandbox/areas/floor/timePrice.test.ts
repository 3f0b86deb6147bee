// @vitest-environment node
import { expect, test } from 'vitest'
import type { MenuPosition } from '../../state.ts'
import { tariffOf, timePrice } from './timePrice.ts'

/** At night 60 an hour; else 2 a minute for the first hour, then 1, at most 200. */
const values = {
  stopCheck: '200',
  durationUnitTimeId: '2',
  priceTimeRange: [
    {
      timeRangeStart: '',
      timeRangeEnd: '',
      priceTime: [
        { timeStart: 0, timeEnd: 1, price: 2, durationUnitId: 1 },
        { timeStart: 1, timeEnd: 2, price: 1, durationUnitId: 1 },
      ],
    },
    {
      timeRangeStart: '22:00',
      timeRangeEnd: '06:00',
      priceTime: [{ timeStart: '0', timeEnd: '1', price: '60', durationUnitId: '2' }],
    },
  ],
}

// Traced by day: 90 minutes are 60 × 2 + 30 × 1 = 150, and 170 minutes are 120 + 110 = 230, cut to
// 200. Opened at 05:59, all 90 minutes cost the night's 1 a minute; opened at 06:00, 60 minutes
// cost 2 each.
test.each([
  ['part of a unit counts in proportion', '12:00:00', 0.5, 1],
  ['each step has its part of the time', '12:00:00', 90, 150],
  ['the last price goes on, up to the limit', '12:00:00', 170, 200],
  ['the opening decides on the group, also after midnight', '05:59:00', 90, 90],
  ['a range ends before its end', '06:00:00', 60, 120],
])('%s', (_, clock, minutes, price) => {
  // The Z matters: timePrice takes the clock from an ISO string, which is in UTC.
  const from = Date.parse(`2026-05-20T${clock}Z`)
  const tariff = tariffOf({ values } as unknown as MenuPosition)
  expect(timePrice(tariff, from, from + minutes * 60_000)).toBe(price)
})
