/*
 * Checks how mergeBookings joins two edits of the same loaded booking. Each row gives my change,
 * the other till's change, the fields expected in the result and the texts of their side that are
 * reported as clashes. Both sides start from loaded, so a field named in neither change counts as
 * untouched.
 */
import { expect, it } from 'vitest'
import type { Clash } from '@/core/mergeChanges'
import { makeBooking, makeBookingPosition, type Booking } from '@/domain/terminal/bookings/bookings'
import type { FloorClient } from '@/domain/terminal/records'
import { mergeBookings, opened } from './bookingChanges'

const tea = makeBookingPosition({ menuId: 1, quantity: 1, amount: 100 })
const cake = makeBookingPosition({ menuId: 2, quantity: 1, amount: 300 })
/**
 * Passing through opened writes times in full, 18:00 as 18:00:00, so that untouched times compare
 * as equal to the fresh ones.
 */
const loaded = opened(
  makeBooking({
    id: 6,
    reservationDate: '2027-03-05 18:00',
    endDate: '2027-03-05 20:00',
    name: 'Анна',
    phone: '79005550001',
    positions: [tea],
  }),
)
const later = { reservationDate: '2027-03-05 19:00:00', beginDate: '2027-03-05 19:00:00' }
const longer = { endDate: '2027-03-05 23:00:00' }
const boris = {
  client: { id: 4 } as FloorClient,
  clientId: 4,
  name: 'Гусев Борис',
  phone: '79005550004',
}
const vera = { client: { id: 5 } as FloorClient, clientId: 5, name: 'Вера', phone: '' }

/** The list that the server answers is made anew each time. */
const as = (change: Partial<Booking>) => opened(makeBooking({ ...loaded, ...change }))

// In the fourth row both sides touch the time, so mine is kept whole and theirs is reported: 18:00
// to 23:00 in UTC reads 21:00 - 02:00 in Moscow. The last row has the same client on both sides,
// which is no clash.
it.each<[string, Partial<Booking>, Partial<Booking>, Partial<Booking>, string[]]>([
  ['both changes', { comment: 'У окна' }, later, { comment: 'У окна', ...later }, []],
  ['both orders', { positions: [tea, cake] }, { howManyPeople: 4 }, { howManyPeople: 4 }, []],
  ['name and phone', { name: 'Анна П.' }, { phone: '7' }, { name: 'Анна П.', phone: '7' }, []],
  ['no start with the end of another', later, longer, later, ['05.03.2027; 21:00 - 02:00']],
  ['one client, whole', boris, vera, boris, ['Вера']],
  ['the client of whoever has chosen one', { comment: 'У окна' }, boris, boris, []],
])('two tills that change one booking keep %s', (_, mine, theirs, expected, told) => {
  // Filled by mergeBookings as it goes.
  const clashes: Clash[] = []
  const merged = mergeBookings(loaded, { ...loaded, ...mine }, as(theirs), clashes)
  expect(merged).toMatchObject(expected)
  expect(merged.positions).toHaveLength(mine.positions?.length ?? 1)
  expect(clashes.map((clash) => clash.theirs)).toEqual(told)
})
