import dayjs from 'dayjs'
import { momentOf, serverTime } from '@/core/format/utc'
import { isEqual, mergeChanges, type Clash } from '@/core/mergeChanges'
import type { Booking, BookingPosition } from '@/domain/terminal/bookings/bookings'
import { bookedTime } from './bookingSummary'

/** Ordered positions have no ids: the same one of the price list is the same entry, each in turn. */
export function keyed(positions: readonly BookingPosition[]): BookingPosition[] {
  const counts = new Map<number, number>()
  return positions.map((position) => {
    const count = (counts.get(position.menuId) ?? 0) + 1
    counts.set(position.menuId, count)
    const key = `${position.menuId}-${count}`
    return { ...position, uid: key, _id: key }
  })
}

const inFull = (time: string) => dayjs.utc(momentOf(time)).format(serverTime)

/** A stored booking as the form compares it with itself later on. */
export const opened = (booking: Booking): Booking => ({
  ...booking,
  reservationDate: inFull(booking.reservationDate),
  beginDate: inFull(booking.beginDate),
  endDate: inFull(booking.endDate),
  positions: keyed(booking.positions),
})

/** What people see of a booking; prices and balances in it change by themselves. */
export const shownOf = (booking: Booking) => ({
  clientId: booking.clientId,
  name: booking.name,
  phone: booking.phone,
  reservationDate: booking.reservationDate,
  endDate: booking.endDate,
  tileId: booking.tileId,
  departmentId: booking.departmentId,
  howManyPeople: booking.howManyPeople,
  comment: booking.comment,
  positions: booking.positions.map(({ menuId, quantity }) => [menuId, quantity]),
})

/** Fields that make sense together only, and how people read them. */
interface Unit {
  fields: (keyof Booking)[]
  textOf: (booking: Booking) => string
}
const time: Unit = { fields: ['reservationDate', 'beginDate', 'endDate'], textOf: bookedTime }
/** A client comes with his name and phone. */
const client: Unit = { fields: ['clientId', 'name', 'phone'], textOf: ({ name }) => name }

/** Neither the start of one person and the end of another, nor one guest under another's phone. */
export function mergeBookings(
  loaded: Booking,
  edited: Booking,
  fresh: Booking,
  clashes: Clash[] = [],
): Booking {
  const isSameClient = [edited, fresh].every(({ clientId }) => clientId === loaded.clientId)
  const settled: Partial<Booking> = {}
  for (const { fields, textOf } of isSameClient ? [time] : [time, client]) {
    const of = (booking: Booking) => fields.map((field) => booking[field])
    const isMine = !isEqual(of(loaded), of(edited))
    if (isMine && !isEqual(of(loaded), of(fresh)) && !isEqual(of(edited), of(fresh))) {
      clashes.push({ mine: textOf(edited), theirs: textOf(fresh) })
    }
    const taken = isMine ? edited : fresh
    Object.assign(settled, Object.fromEntries(fields.map((field) => [field, taken[field]])))
  }
  // His own record changes by itself.
  const { clientId = fresh.clientId } = settled
  settled.client = clientId === fresh.clientId ? fresh.client : edited.client
  const settle = (booking: Booking) => ({ ...booking, ...settled })
  return mergeChanges(settle(loaded), settle(edited), settle(fresh), clashes)
}
