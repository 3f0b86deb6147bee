/*
 * Defines a reservation with its preordered positions and builds complete records from partial
 * ones, whether from the server or a form. `makeBooking` works out the times first, fills the
 * gaps, and passes the positions to `makeBookingPosition`. Both give fresh local keys on each
 * call, so running a record through them again yields a new key.
 */
import dayjs from 'dayjs'
import { withDefaults } from '@/core/records'
import { newUuid } from '@/core/uuid'
import type { MenuPosition } from '@/domain/menu/priceList'
import { utcNow, type FloorClient } from './records'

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
  // The new uid is laid over the one in the source, so a copied row never shares its key.
  return { ...position, uid: newUuid() }
}

/** A reservation; all times are UTC. */
export interface Booking {
  /**
   * Unsaved bookings all have the id 0, so this key tells them apart on the device.
   */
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
/**
 * The time is read as UTC, not in the device's zone, and the date moves on when needed: 23:30
 * gives 00:30 of the next day.
 */
const hourAfter = (time: string) => dayjs.utc(time).add(1, 'hour').format(minutes)

export function makeBooking(source?: Partial<Booking>): Booking {
  const now = utcNow(minutes)
  // An empty text counts as missing, like null. At 22:30 without any times the booking is for
  // 23:30, begins then and ends at 00:30.
  const reservationDate = source?.reservationDate || hourAfter(now)
  const beginDate = source?.beginDate || reservationDate
  const booking = withDefaults<Booking>(source, {
    _id: '',
    _isEditing: false,
    _isInfoOpen: false,
    id: 0,
    addDate: now,
    reservationDate,
    beginDate,
    endDate: hourAfter(beginDate),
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
  return { ...booking, _id: newUuid(), positions: booking.positions.map(makeBookingPosition) }
}

/** A booking goes to the server whole. */
export const bookingBody = (booking: Booking) => ({ validationSchema: null, ...booking })
