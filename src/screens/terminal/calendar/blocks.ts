import { momentOf } from '@/core/format/utc'
import type { Booking } from '@/domain/terminal/bookings'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { isWithin, type WorkHours } from './workHours'

export const gridStepMinute = 10
export const gridHeightPx = 20
const lowestBooking = 50
const lowestGuests = 120
/** A line for the time, one for each guest, and the edges. */
const guestsHeight = (count: number) => 36 + 20 * count

/** Pixels from one moment to another. */
export const heightOf = (from: number, to: number) =>
  ((to - from) / 60_000) * (gridHeightPx / gridStepMinute)

/** The moment at a distance in pixels below the opening, to the minute. */
export const momentBelow = (opening: number, pixels: number) =>
  opening + Math.round((pixels * gridStepMinute) / gridHeightPx) * 60_000

/** Guests of a tile who came within the same hour. */
export interface GuestGroup {
  startedAt: number
  customers: TerminalCustomer[]
}

/** What stands in a tile's column: a booking, or the guests who are there. */
export interface Block {
  key: string
  top: number
  height: number
  /** Of blocks that lie over each other each gets its part of the width. */
  lane: number
  lanes: number
  booking?: Booking
  guests?: GuestGroup
}

interface Floor {
  bookings: readonly Booking[]
  customers: readonly TerminalCustomer[]
}

/** The blocks of a day by tile id; one pass for all tiles. Guests take their tile until now. */
export function blocksOf(
  { bookings, customers }: Floor,
  hours: WorkHours,
  now = 0,
): Map<string, Block[]> {
  const columns = new Map<string, Block[]>()
  function place(tileId: number, block: Pick<Block, 'key' | 'height' | 'booking' | 'guests'>) {
    const from = block.guests?.startedAt ?? momentOf(block.booking!.reservationDate)
    const column = columns.get(String(tileId)) ?? []
    columns.set(String(tileId), column)
    column.push({ ...block, top: heightOf(hours.opening, from), lane: 0, lanes: 1 })
  }

  for (const booking of bookings) {
    const start = momentOf(booking.reservationDate)
    if (!booking.tileId || !isWithin(start, hours)) continue
    const height = Math.max(lowestBooking, heightOf(start, momentOf(booking.endDate)) || 0)
    place(booking.tileId, { key: `booking-${booking.id}`, height, booking })
  }
  for (const [key, { tileId, ...guests }] of guestGroups(customers, hours)) {
    const stay = heightOf(guests.startedAt, Math.min(now, hours.closing))
    const height = Math.max(lowestGuests, guestsHeight(guests.customers.length), stay)
    place(tileId, { key, height, guests })
  }
  for (const column of columns.values()) shareWidth(column)
  return columns
}

function guestGroups(customers: readonly TerminalCustomer[], hours: WorkHours) {
  const groups = new Map<string, GuestGroup & { tileId: number }>()
  for (const customer of customers) {
    const { tileId, customerStartedAt } = customer
    const startedAt = momentOf(customerStartedAt)
    if (!tileId || !isWithin(startedAt, hours)) continue
    const key = `guests-${tileId}-${Math.floor(startedAt / 3_600_000)}`
    const group = groups.get(key) ?? { tileId, startedAt, customers: [] }
    groups.set(key, group)
    group.startedAt = Math.min(group.startedAt, startedAt)
    group.customers.push(customer)
  }
  return groups
}

/** A table promised twice, or taken before its booking, has to show both. */
function shareWidth(column: Block[]): void {
  let together: Block[] = []
  let ends: number[] = []
  for (const block of column.sort((a, b) => a.top - b.top)) {
    if (ends.every((end) => end <= block.top)) {
      together = []
      ends = []
    }
    const free = ends.findIndex((end) => end <= block.top)
    block.lane = free < 0 ? ends.length : free
    ends[block.lane] = block.top + block.height
    together.push(block)
    for (const one of together) one.lanes = ends.length
  }
}
