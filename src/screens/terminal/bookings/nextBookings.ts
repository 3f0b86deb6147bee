import { computed } from 'vue'
import { momentOf, utcToLocal } from '@/core/format/utc'
import { useServerNow } from '@/core/http/serverClock'
import { usePermissions } from '@/core/session/permissions'
import { sameValue } from '@/core/values'
import { guestsOf, halfDay, type Booking } from '@/domain/terminal/bookings/bookings'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'

/**
 * The bookings for which a tile has to be kept free: their guests are still to come, or wait for it
 * elsewhere. Who isn't there when the time has come has moved on.
 */
export const awaited = (
  bookings: readonly Booking[],
  customers: readonly TerminalCustomer[],
  now: number,
) =>
  bookings.filter((booking) => {
    const begins = momentOf(booking.reservationDate)
    if (!booking.tileId || momentOf(booking.endDate) <= now || begins > now + halfDay) return false
    const isServed = (guest: TerminalCustomer) =>
      begins <= now || sameValue(guest.tileId, booking.tileId)
    return !guestsOf(booking, customers).some(isServed)
  })

export function useAwaitedBookings() {
  const terminal = useTerminalStore()
  const now = useServerNow(60_000)
  return computed(() => awaited(terminal.departmentBooking, terminal.customers, now.value))
}

/** The next booking of each tile, by the tile's id, for those who may see bookings. */
export function useNextBooking(bookings = useAwaitedBookings()) {
  const { can } = usePermissions()
  return computed(() => {
    // They come in the order of their times.
    const latestFirst = can('terminal_booking_view') ? [...bookings.value].reverse() : []
    return new Map(latestFirst.map((booking) => [booking.tileId!, booking]))
  })
}

export const startOf = ({ reservationDate }: Booking) => utcToLocal(reservationDate, 'HH:mm')
