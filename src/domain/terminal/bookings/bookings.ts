import dayjs from 'dayjs'
import { markRaw, toRaw } from 'vue'
import { momentOf } from '@/core/format/utc'
import { withDefaults } from '@/core/records'
import { sameValue } from '@/core/values'
import { nextKey } from '@/core/uuid'
import type { MenuPosition } from '@/domain/menu/priceList'
import { utcNow, type FloorClient, type TerminalCustomer } from '../records'
import { hasSameContent } from '../unchanged'

/** A position of the price list that a booking orders ahead. */
export interface BookingPosition {
  menuId: number
  quantity: number
  amount: number
  menu: Partial<MenuPosition> | null
  /** Tells the rows of the form apart. */
  uid: string
}

export function makeBookingPosition(source?: Partial<BookingPosition>): BookingPosition {
  const position = withDefaults<BookingPosition>(source, {
    menuId: 0,
    quantity: 0,
    amount: 0,
    menu: null,
    uid: '',
  })
  return { ...position, uid: nextKey() }
}

/** A reservation; all times are UTC. */
export interface Booking {
  _id: string
  _isEditing: boolean
  _isInfoOpen: boolean
  /** 0 until it is saved. */
  id: number
  addDate: string
  reservationDate: string
  beginDate: string
  endDate: string
  comment: string
  commentClient: string
  howManyPeople: number
  name: string
  phone: string
  /** 1 once it is confirmed. */
  status: number
  tileId: number | null
  clientId: number | null
  client: FloorClient | null
  source: 'call' | 'app'
  positions: BookingPosition[]
  departmentId: number | null
}

const minutes = 'YYYY-MM-DD HH:mm'
const hourAfter = (time: string) => dayjs.utc(time).add(1, 'hour').format(minutes)

export function makeBooking(source?: Partial<Booking>): Booking {
  const reservationDate = source?.reservationDate || hourAfter(utcNow())
  const beginDate = source?.beginDate || reservationDate
  const booking = withDefaults<Booking>(source, {
    _id: '',
    _isEditing: false,
    _isInfoOpen: false,
    id: 0,
    addDate: source?.addDate || utcNow(minutes),
    reservationDate,
    beginDate,
    endDate: source?.endDate || hourAfter(beginDate),
    comment: '',
    commentClient: '',
    howManyPeople: 1,
    name: '',
    phone: '',
    status: 0,
    tileId: null,
    clientId: null,
    client: null,
    source: 'call',
    positions: [],
    departmentId: null,
  })
  return {
    ...booking,
    // Of a removed client the server goes on naming the id, which it takes back from nobody. One
    // that it doesn't describe is there.
    clientId: source?.client === undefined || booking.client ? booking.clientId : null,
    _id: nextKey(),
    positions: booking.positions.map(makeBookingPosition),
  }
}

/** What the server has said of a booking, word for word. */
const answers = new WeakMap<Booking, Partial<Booking>>()

/**
 * The bookings as the server lists them now, in the order of their times. One that hasn't changed
 * keeps its record, and the whole list does if none has: whatever shows them isn't drawn again.
 */
export function takeBookings(
  former: readonly Booking[],
  listed: readonly Partial<Booking>[],
): Booking[] {
  const before = toRaw(former) as Booking[]
  const known = new Map(before.map((booking) => [booking.id, booking]))
  const taken = listed.map((answer) => {
    const same = known.get(answer.id ?? 0)
    if (same && hasSameContent(answers.get(same), answer)) return same
    // Records are replaced, never changed: thousands of them needn't be watched.
    const booking = markRaw(makeBooking(answer))
    answers.set(booking, answer)
    return booking
  })
  // Such texts order like their times, and there may be thousands.
  taken.sort(
    (a, b) =>
      Number(a.reservationDate > b.reservationDate) - Number(a.reservationDate < b.reservationDate),
  )
  const isAsBefore =
    taken.length === before.length && taken.every((booking, index) => booking === before[index])
  return isAsBefore ? before : taken
}

/** What lies further apart belongs to another evening. */
export const halfDay = 12 * 60 * 60_000

/** Guests whose booking names no client, by their uids: they may change table, or their name. */
const arrived = new Map<string, number>()

/**
 * The guests of the floor who have come for a booking. The server doesn't name them: it is the
 * booking's client, wherever he sits, or else somebody of its name who was seated on its tile.
 */
export function guestsOf(
  { id, tileId, clientId, name, reservationDate }: Booking,
  customers: readonly TerminalCustomer[],
): TerminalCustomer[] {
  const booked = momentOf(reservationDate)
  return customers.filter((guest) => {
    const isOfEvening = Math.abs(momentOf(guest.customerStartedAt) - booked) < halfDay
    if (!guest.tileId || !isOfEvening) return false
    if (clientId) return sameValue(guest.clientId, clientId)
    if (sameValue(guest.tileId, tileId) && guest.fio === name) arrived.set(guest.uid, id)
    return arrived.get(guest.uid) === id
  })
}

/** Those who have the same tile at the same time. */
export function sharing(booking: Booking, bookings: readonly Booking[]): Booking[] {
  const { id, tileId, reservationDate, endDate } = booking
  const [begin, end] = [momentOf(reservationDate), momentOf(endDate)]
  return bookings.filter(
    (other) =>
      tileId &&
      sameValue(other.tileId, tileId) &&
      !sameValue(other.id, id) &&
      momentOf(other.reservationDate) < end &&
      momentOf(other.endDate) > begin,
  )
}

/** A booking goes to the server whole. */
export const bookingBody = (booking: Booking) => ({ validationSchema: null, ...booking })
