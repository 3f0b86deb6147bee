import { momentOf } from '@/core/format/utc'
import type { WorkHours } from '@/domain/cafe/workHours'
import type { Booking } from '@/domain/terminal/bookings/bookings'
import type { TerminalCustomer } from '@/domain/terminal/records'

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
interface GuestGroup {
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

/**
 * The blocks of a working day by tile id; one pass for all tiles. What began before the opening or
 * goes on after closing takes its tile as long as the day lasts, and guests take theirs until now.
 */
export function blocksOf(
  { bookings, customers }: Floor,
  { opening, closing }: WorkHours,
  now = 0,
): Map<string, Block[]> {
  const columns = new Map<string, Block[]>()
  function place(
    tileId: number,
    { from, to, lowest }: { from: number; to: number; lowest: number },
    block: Pick<Block, 'key' | 'booking' | 'guests'>,
  ) {
    if (from >= closing || to <= opening) return
    const start = Math.max(from, opening)
    const height = Math.max(lowest, heightOf(start, Math.min(to, closing)))
    const column = columns.get(String(tileId)) ?? []
    columns.set(String(tileId), column)
    column.push({ ...block, top: heightOf(opening, start), height, lane: 0, lanes: 1 })
  }

  for (const booking of bookings) {
    if (!booking.tileId) continue
    const from = momentOf(booking.reservationDate)
    const to = momentOf(booking.endDate) || from + 1
    const key = `booking-${booking.id}`
    place(booking.tileId, { from, to, lowest: lowestBooking }, { key, booking })
  }
  for (const [key, { tileId, ...guests }] of guestGroups(customers)) {
    const from = guests.startedAt
    const lowest = Math.max(lowestGuests, guestsHeight(guests.customers.length))
    // The minute that is shown may be the one before they came.
    place(tileId, { from, to: Math.max(now, from + 1), lowest }, { key, guests })
  }
  for (const column of columns.values()) shareWidth(column)
  return columns
}

function guestGroups(customers: readonly TerminalCustomer[]) {
  const groups = new Map<string, GuestGroup & { tileId: number }>()
  for (const customer of customers) {
    const { tileId, customerStartedAt } = customer
    const startedAt = momentOf(customerStartedAt)
    if (!tileId) continue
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
