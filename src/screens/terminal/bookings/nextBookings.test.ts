/*
 * Checks when a booked table is still to be kept free, with one booking from 18:00 to 20:00 on
 * tile 3.
 */
import { expect, it } from 'vitest'
import { makeBooking } from '@/domain/terminal/bookings/bookings'
import { makeCustomer, type FloorClient } from '@/domain/terminal/records'
import { awaited } from './nextBookings'

// At 17:00 a client on tile 9 is still awaited; at 18:30 the start has passed, so sitting anywhere
// counts as served. At 20:00 the end equals now, which is already over.
it.each([
  ['nobody has come', '17:00', undefined, 1],
  ['he has come early', '17:00', 3, 0],
  ['he waits for it at the bar', '17:00', 9, 1],
  ['he has changed table since', '18:30', 9, 0],
  ['it is over', '20:00', undefined, 0],
])('a table is kept for a client unless he is served: %s', (_, clock, tileId, count) => {
  const booking = makeBooking({
    tileId: 3,
    client: { id: 7 } as FloorClient,
    clientId: 7,
    reservationDate: '2027-03-05 18:00',
    endDate: '2027-03-05 20:00',
  })
  const customerStartedAt = '2027-03-05 16:50:00'
  const guests = tileId ? [makeCustomer({ clientId: 7, tileId, customerStartedAt })] : []
  const now = Date.parse(`2027-03-05T${clock}Z`)
  expect(awaited([booking], guests, now)).toHaveLength(count)
})
