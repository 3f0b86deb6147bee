/*
 * Turns an event of the booking channel into a one-line notice, or into undefined when there is
 * nothing to announce.
 */
import { phone } from '@/core/format/text'
import { dateFormat } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import type { BookingChannelEvent } from '@/domain/terminal/bookings/bookingChannel'

export interface AnnouncedBooking {
  id: number
  reservationDate: string
  howManyPeople: number
  name: string
  phone: string
}

/** The notice of a new booking; other changes of the bookings have none. */
export function newBookingText({
  event,
  data: { item, items },
}: BookingChannelEvent<AnnouncedBooking>): string | undefined {
  // A null list counts as empty, so nothing is found in it. An id that isn't in the list also ends
  // in undefined, even for a "create".
  const booking = (items ?? []).find(({ id }) => sameValue(id, item))
  if (event !== 'create' || !booking) return undefined
  const { t } = useMessages()
  return [
    t('newBookingTo'),
    dateFormat(booking.reservationDate, 'HH:mm DD.MM.YYYY'),
    booking.howManyPeople,
    t('newBookingToName'),
    booking.name,
    phone(booking.phone),
  ].join(' ')
}
