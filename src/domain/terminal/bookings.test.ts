import { beforeEach, expect, it, vi } from 'vitest'
import { makeBooking } from './bookings'

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 20, 22, 30) })
  return () => vi.useRealTimers()
})

it.each([
  [{}, ['2026-05-20 23:30', '2026-05-20 23:30', '2026-05-21 00:30']],
  [
    { reservationDate: '2026-05-22 10:00:00' },
    ['2026-05-22 10:00:00', '2026-05-22 10:00:00', '2026-05-22 11:00'],
  ],
  [
    { reservationDate: '2026-05-22 10:00', beginDate: '2026-05-22 10:15' },
    ['2026-05-22 10:00', '2026-05-22 10:15', '2026-05-22 11:15'],
  ],
])('a booking of %j lasts an hour', (source, times) => {
  const { addDate, reservationDate, beginDate, endDate } = makeBooking(source)
  expect(addDate).toBe('2026-05-20 22:30')
  expect([reservationDate, beginDate, endDate]).toEqual(times)
})
