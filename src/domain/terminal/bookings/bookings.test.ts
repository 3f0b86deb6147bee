/*
 * Pins down how server answers become booking records: the times filled in by default, the reuse
 * of unchanged records, and the search for a booking's guests and for rivals on its tile. Records
 * are built through the same makers that the code uses. The module remembers answers and arrived
 * guests beyond a single call, so several tests call a function twice and compare.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { guestsOf, makeBooking, sharing, takeBookings } from './bookings'
import { makeCustomer, type FloorClient } from '../records'

beforeEach(() => {
  // With the clock held at 22:30 UTC, the default hours run past midnight. Vitest calls the
  // returned function after each test.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 20, 22, 30) })
  return () => vi.useRealTimers()
})

// With nothing given, 22:30 plus an hour is 23:30, and the end falls at 00:30 the next day. Given
// times keep their seconds, derived ones have none. The end counts from beginDate: 10:15 gives
// 11:15.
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
  // Each call makes new objects, so a record can be kept only because its content is equal.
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
  expect(takeBookings(after, [boris!])).toEqual([before[1]])
})

const reservationDate = '2027-05-21 18:00:00'
const guest = (given: object) =>
  makeCustomer({ tileId: 3, customerStartedAt: '2027-05-21 17:40:00', ...given })

// With a client id, the tile and the name don't count, but the guest must have some tile and have
// started within twelve hours of 18:00.
it.each([
  ['at their table', {}, 1],
  ['at another table', { tileId: 4 }, 1],
  ['at the reception', { tileId: null }, 0],
  ['a day before', { customerStartedAt: '2027-05-20 10:00:00' }, 0],
  ['under a name alone', { clientId: 8, fio: 'Анна' }, 0],
])('the guests of a client’s booking are found %s', (_, given, count) => {
  const client = { id: 7 } as FloorClient
  const booking = makeBooking({ tileId: 3, client, clientId: 7, name: 'Анна', reservationDate })
  expect(guestsOf(booking, [guest({ clientId: 7, fio: 'Анна П.', ...given })])).toHaveLength(count)
})

it('guests known by name alone are remembered when they change table or get a name', () => {
  const [first, second] = [3, 5].map((tileId) =>
    makeBooking({ id: tileId, tileId, name: 'Анна', reservationDate }),
  )
  const anna = guest({ uid: 'anna', fio: 'Анна' })
  expect(guestsOf(first!, [anna])).toEqual([anna])
  // The first call has remembered the uid for booking 3, so nothing else has to match any more.
  const moved = { ...anna, tileId: 4, fio: 'Воронцова Анна', clientId: 7 }
  expect(guestsOf(first!, [moved])).toEqual([moved])
  expect(guestsOf(second!, [moved])).toEqual([])
})

// The booking lasts from 18:00 to 20:00. Both comparisons are strict: an end at 18:10 overlaps,
// one at 18:00 only touches.
it.each([
  ['goes on when it begins', { endDate: '2027-05-21 18:10' }, 1],
  [
    'begins before it ends',
    { reservationDate: '2027-05-21 19:50', endDate: '2027-05-21 22:00' },
    1,
  ],
  ['ends when it begins', { endDate: '2027-05-21 18:00' }, 0],
  ['begins when it ends', { reservationDate: '2027-05-21 20:00', endDate: '2027-05-21 22:00' }, 0],
  ['has another tile', { tileId: 4 }, 0],
  ['is itself', { id: 1 }, 0],
])('a booking shares its tile with another one that %s: %j', (_, given, count) => {
  const times = { reservationDate: '2027-05-21 17:00', endDate: '2027-05-21 21:00' }
  const other = makeBooking({ id: 2, tileId: 3, ...times, ...given })
  const booking = { id: 1, tileId: 3, reservationDate, endDate: '2027-05-21 20:00:00' }
  expect(sharing(makeBooking(booking), [other])).toHaveLength(count)
  expect(sharing(makeBooking({ ...booking, tileId: null }), [other])).toEqual([])
})

it('a removed client takes his id along, which the server would refuse; one that isn’t told of stays', () => {
  // Null says that the client is gone, while an absent field says nothing about him.
  expect(makeBooking({ client: null, clientId: 7, name: 'Анна' }).clientId).toBeNull()
  expect(makeBooking({ clientId: 7, name: 'Анна' }).clientId).toBe(7)
})

it('bookings stand in the order of their times, whatever the server’s', () => {
  const clocks = ['21:00', '19:00', '20:00']
  const listed = clocks.map((clock, id) => ({ id, reservationDate: `2027-03-05 ${clock}:00` }))
  const taken = takeBookings([], listed)
  expect(taken.map(({ id }) => id)).toEqual([1, 2, 0])
  // The copy comes in the server's order again; sorting the kept records restores the same list.
  expect(takeBookings(taken, structuredClone(listed))).toBe(taken)
})
