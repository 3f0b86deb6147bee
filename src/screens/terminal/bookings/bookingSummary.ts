/*
 * Turns a booking into short texts for people: its table, its time, its guest. bookedTime is also
 * what mergeBookings shows for a clash of times, and placeAndTime adds the table to it for the
 * warning in useBookingAnswer.
 */
import { dateFormat } from '@/core/format/utc'
import { tileTitle } from '@/domain/departments/departments'
import type { Booking } from '@/domain/terminal/bookings/bookings'
import { makeTile } from '@/domain/terminal/tiles'
import { tileOnFloor } from '@/screens/shared/bookings/bookedTiles'
import { bookingName } from '@/screens/shared/bookings/bookingName'
import { clockOf, dayOf } from './bookingTimes'

export function bookedTile({ tileId }: Pick<Booking, 'tileId'>): string | undefined {
  const tile = tileOnFloor(tileId)
  // Without a tile on the floor there is no title, and the result is undefined.
  return tile && tileTitle(makeTile(tile))
}

/** "05.03.2027; 19:00 - 21:00" */
export function bookedTime({ reservationDate, beginDate, endDate }: Booking): string {
  const day = dateFormat(dayOf(reservationDate), 'DD.MM.YYYY')
  return `${day}; ${clockOf(beginDate)} - ${clockOf(endDate)}`
}

/** "Румянцева Полина, 00:00 - 02:00" */
export const whoAndWhen = (booking: Booking) =>
  `${bookingName(booking)}, ${clockOf(booking.reservationDate)}\u00a0- ${clockOf(booking.endDate)}`

/**
 * The filter drops a missing table, so the text does not end in a stray '; '.
 */
export const placeAndTime = (booking: Booking) =>
  [bookedTime(booking), bookedTile(booking)].filter(Boolean).join('; ')
