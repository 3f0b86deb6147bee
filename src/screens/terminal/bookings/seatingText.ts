/*
 * Composes the text shown before a booking's guests are seated: who they are, when and where, and
 * what stands in the way at that tile. The parts come as separate lines, with an empty string for
 * nothing to say, and textOf drops the empty ones before joining. Customers and the server's time
 * are read on each call.
 */
import { momentOf } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { guestsOf, halfDay, type Booking } from '@/domain/terminal/bookings/bookings'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { tileOnFloor } from '@/screens/shared/bookings/bookedTiles'
import { bookingName } from '@/screens/shared/bookings/bookingName'
import { bookedTile, placeAndTime } from './bookingSummary'
import { bookingsMessages } from './messages'

/**
 * Five guests at the tile give three names and then "+2".
 */
const mostNames = 3

/** Says whom a press would seat, where and for when, and who sits there already. */
export function useSeatingText() {
  const { t } = useMessages(bookingsMessages)
  const terminal = useTerminalStore()

  /** The tile's page is that of its payment then. */
  const isPaying = (tileId: number | null) => tileOnFloor(tileId)?.status === 'prepay'

  // If a guest of the booking is at this very tile, that one line replaces the list of names.
  // Otherwise the first of its seated guests gives the place.
  function whoSits(booking: Booking, tileId: number | null): string[] {
    const isThere = (guest: TerminalCustomer) => sameValue(guest.tileId, tileId)
    const seated = guestsOf(booking, terminal.customers)
    if (seated.some(isThere)) return [t('seatedAlready')]
    const place = seated[0] && bookedTile(seated[0])
    const guests = terminal.customers.filter(isThere)
    const names = guests.slice(0, mostNames).map(({ fio }) => fio)
    if (guests.length > mostNames) names.push(`+${guests.length - mostNames}`)
    return [
      place ? t('seatedElsewhere', { place }) : '',
      names.length ? t('sittingThere', { names: names.join(', ') }) : '',
    ]
  }

  /** "There" is where they would sit, which may be another tile than the booked one. */
  function whenAndWhere(booking: Booking, tileId: number | null): string {
    // On the booked tile itself the place is left out, so no arrow appears.
    const place = sameValue(tileId, booking.tileId) ? undefined : bookedTile({ tileId })
    return [placeAndTime(booking), place].filter(Boolean).join(' → ')
  }

  return {
    isPaying,
    // The same half day bounds which bookings keep a tile free.
    textOf: (booking: Booking, tileId: number | null) =>
      [
        t('bookedPeople', { name: bookingName(booking), count: booking.howManyPeople }),
        whenAndWhere(booking, tileId),
        momentOf(booking.reservationDate) > serverNow() + halfDay ? t('bookedForLater') : '',
        ...whoSits(booking, tileId),
        isPaying(tileId) ? t('payingThere') : '',
      ]
        .filter(Boolean)
        .join('\n'),
  }
}
