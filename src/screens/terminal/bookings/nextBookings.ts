import { useNow } from '@vueuse/core'
import { computed } from 'vue'
import { momentOf, utcToLocal } from '@/core/format/utc'
import { usePermissions } from '@/core/session/permissions'
import { guestsOf, halfDay, type Booking } from '@/domain/terminal/bookings'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'

/** The bookings for which a tile has to be kept free: their guests are still to come. */
export const awaited = (
  bookings: readonly Booking[],
  customers: readonly TerminalCustomer[],
  now: number,
) =>
  bookings.filter(
    (booking) =>
      booking.tileId &&
      momentOf(booking.endDate) > now &&
      momentOf(booking.reservationDate) <= now + halfDay &&
      !guestsOf(booking, customers).length,
  )

export function useAwaitedBookings() {
  const terminal = useTerminalStore()
  const now = useNow({ interval: 60_000 })
  return computed(() =>
    awaited(terminal.departmentBooking, terminal.customers, now.value.getTime()),
  )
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
