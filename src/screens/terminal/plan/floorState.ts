import { computed } from 'vue'
import type { Booking } from '@/domain/terminal/bookings/bookings'
import { useTerminalStore } from '@/domain/terminal/store'
import { useAwaitedBookings, useNextBooking } from '../bookings/nextBookings'

type BookingMark = 'confirmed' | 'unconfirmed'

/** Which tiles are booked, by their ids; one booking that waits for its confirmation marks a tile. */
export function bookingMarks(bookings: readonly Booking[]): Map<number, BookingMark> {
  const marks = new Map<number, BookingMark>()
  for (const { tileId, status } of bookings) {
    if (!tileId) continue
    if (status === 0) marks.set(tileId, 'unconfirmed')
    else if (status === 1 && !marks.has(tileId)) marks.set(tileId, 'confirmed')
  }
  return marks
}

/**
 * What happens on the department's tiles, by their ids. Each tile of the plan looks itself up: what
 * changes on one of 150 isn't the others' business.
 */
export function useFloorState() {
  const terminal = useTerminalStore()
  const bookings = useAwaitedBookings()
  return {
    tiles: computed(() => new Map(terminal.departmentTiles.map((tile) => [tile.id, tile]))),
    marks: computed(() => bookingMarks(bookings.value)),
    /** Who comes next, and when. */
    next: useNextBooking(bookings),
  }
}

export type FloorState = ReturnType<typeof useFloorState>
