/*
 * Checks the times a booking gets by default, how a new answer is merged into the list at hand,
 * and which guests count as those of a booking. The clock stands at 22:30 UTC, so that an hour's
 * step or two crosses midnight.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { guestsOf, makeBooking, takeBookings } from './bookings'
import { makeCustomer } from './records'

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 20, 22, 30) })
  // Vitest runs the returned function after each test, which brings the real clock back.
  return () => vi.useRealTimers()
})

// Given times stay as written, seconds included; reckoned ones end in minutes. The end is counted
// from the beginning, not from the reserved time: 10:15 gives 11:15.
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

it('an answer replaces only what has changed', () => {
  const menu = { id: 5, positionName: 'Чай' }
  // Each call builds new objects, so anything reused was found equal by content, not by identity.
  const listed = () => [
    { id: 1, name: 'Анна', positions: [{ menuId: 5, quantity: 1, amount: 100, menu, uid: '' }] },
    { id: 2, name: 'Борис' },
  ]
  const before = takeBookings([], listed())
  expect(takeBookings(before, listed())).toBe(before)

  const [anna, boris] = listed()
  anna!.positions![0]!.quantity = 2
  const after = takeBookings(before, [anna!, boris!])
  expect(after[0]!.positions[0]!.quantity).toBe(2)
  expect(after[1]).toBe(before[1])
  // A booking that the answer no longer lists disappears.
  expect(takeBookings(after, [boris!])).toEqual([before[1]])
})

it.each([
  ['its client', { clientId: 7, fio: 'Кто угодно' }, 1],
  ['a namesake of its client', { clientId: 8, fio: 'Анна' }, 0],
  ['its client at another tile', { clientId: 7, tileId: 4 }, 0],
  ['its client, a day before', { clientId: 7, customerStartedAt: '2026-05-20 10:00:00' }, 0],
])('a booking is seated when on its tile sits %s', (_, guest, count) => {
  // The matching guest sat down twenty minutes early. Once a booking has a client id, the same
  // name under another id doesn't count.
  const reservationDate = '2026-05-21 18:00:00'
  const booking = makeBooking({ tileId: 3, clientId: 7, name: 'Анна', reservationDate })
  const there = makeCustomer({ tileId: 3, customerStartedAt: '2026-05-21 17:40:00', ...guest })
  expect(guestsOf(booking, [there])).toHaveLength(count)
})
