import { useNow } from '@vueuse/core'
import { computed } from 'vue'
import { momentOf } from '@/core/format/utc'
import type { Booking } from '@/domain/terminal/bookings'
import { useTerminalStore } from '@/domain/terminal/store'
import { useNextBookings } from '../bookings/nextBookings'

type BookingMark = 'confirmed' | 'unconfirmed'

/** Which tiles are booked, by their ids; one booking that waits for its confirmation marks a tile. */
export function bookingMarks(bookings: readonly Booking[], now: number): Map<number, BookingMark> {
  const marks = new Map<number, BookingMark>()
  for (const { tileId, status, endDate } of bookings) {
    if (!tileId || momentOf(endDate) <= now) continue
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
  const now = useNow({ interval: 60_000 })
  return {
    tiles: computed(() => new Map(terminal.departmentTiles.map((tile) => [tile.id, tile]))),
    marks: computed(() => bookingMarks(terminal.departmentBooking, now.value.getTime())),
    /** Who comes next, and when. */
    booked: useNextBookings(),
  }
}

export type FloorState = ReturnType<typeof useFloorState>
