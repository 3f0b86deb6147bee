/*
 * Keeps the bookings of a café: reads them from a form, stores them and writes them out with their
 * client and ordered positions. Adding and updating share readBooking, which refuses a bad form
 * before the state is touched. Each change is published after it is stored, so a list built for
 * the message already holds it. The realtime module gets its list of bookings from here through
 * setBookingList.
 */
import { listOf, rowOf, textOf } from '../../forms.ts'
import { publishBooking, setBookingList } from '../../realtime.ts'
import { amountOf, found, isSame, money, readTime, refuse, timeText } from '../../rules.ts'
import { db, nextId, now, type Booking, type Id, type Receipt } from '../../state.ts'
import { clientFor, clientRecord } from './clients.ts'
import { departmentAt, departmentsOf, idOf, isMissing, type Values } from './floor.ts'
import { positionOnSale, positionWriter } from './priceList.ts'

/** Writes bookings out whole; the price list is looked up once for all of them. */
function bookingWriter(cafeId: Id): (booking: Booking) => Values {
  const positionRecord = positionWriter(cafeId)
  // The map holds every menu position, not just those on sale, so an old order can still show its
  // dish.
  const positions = new Map(db().menuPositions.map((position) => [position.id, position]))
  const clients = new Map(db().clients.map((client) => [client.id, client]))
  return (booking) => {
    const client = clients.get(booking.clientId ?? 0)
    return {
      id: booking.id,
      addDate: timeText(booking.addedAt),
      reservationDate: timeText(booking.reservedAt),
      beginDate: timeText(booking.beginAt),
      endDate: timeText(booking.endAt),
      comment: booking.comment,
      commentClient: booking.commentClient,
      howManyPeople: booking.howManyPeople,
      name: booking.name,
      phone: booking.phone,
      status: booking.status,
      tileId: booking.tileId,
      departmentId: booking.departmentId,
      clientId: booking.clientId,
      client: client && !client.isRemoved ? clientRecord(client) : null,
      source: booking.source,
      positions: booking.positions.map((one) => {
        const position = positions.get(one.menuId)
        // The ordered quantity and amount stay as they were booked; the menu beside them is the
        // position as it is now, or null if it is gone.
        return { ...one, menu: position ? positionRecord(position) : null }
      }),
    }
  }
}

/** In the order of their ids, not of their times. */
export function bookingRecords(
  cafeId: Id,
  isWanted: (booking: Booking) => boolean = () => true,
): Values[] {
  return db()
    .bookings.filter((one) => one.cafeId === cafeId && isWanted(one))
    .map(bookingWriter(cafeId))
}

// Registered when the module loads. The wrapper passes on the café alone, so a second argument
// could not be mistaken for the filter.
setBookingList((cafeId) => bookingRecords(cafeId))

export function bookingWith(cafeId: Id, id: unknown): Booking {
  return found(
    db().bookings.find((one) => one.cafeId === cafeId && isSame(one.id, id)),
    'Бронь не найдена',
  )
}

/** What a booking's form or the venue's app says, checked. */
function readBooking(cafeId: Id, body: Values, userId: Id) {
  const reservedAt = readTime(body.reservationDate)
  // Without a beginning of its own a booking begins at the reserved time. Reserved for 18:00 and
  // ending at 18:00 it is refused below; ending at 20:00 it passes.
  const beginAt = isMissing(body.beginDate) ? reservedAt : readTime(body.beginDate)
  const endAt = readTime(body.endDate)
  const name = textOf(body.name)
  const tileId = idOf(body.tileId) || null
  const clientId = idOf(body.clientId) || null
  if (!name) refuse(422, 'Введите имя')
  if (endAt <= beginAt) refuse(422, 'Конец брони должен быть позже начала')
  // The number of people is rounded down and is at least one: 2.7 gives 2, and 0 gives 1. The
  // department of a chosen tile wins over the one sent, so the two can't disagree. A client is
  // looked up for this user before the id is taken.
  return {
    reservedAt,
    beginAt,
    endAt,
    name,
    phone: textOf(body.phone),
    comment: textOf(body.comment),
    commentClient: textOf(body.commentClient),
    howManyPeople: Math.max(1, Math.floor(amountOf(body.howManyPeople))),
    tileId,
    departmentId: tileId ? departmentAt(cafeId, tileId).id : idOf(body.departmentId) || null,
    clientId: clientId && clientFor(userId, cafeId, clientId).id,
    positions: listOf(body.positions)
      .map(rowOf)
      .map((row) => {
        const position = positionOnSale(cafeId, row.menuId)
        const quantity = amountOf(row.quantity, 'Неверное количество')
        // Without an amount the line costs the current price times the quantity: 250 for 2 makes
        // 500. An amount that is sent replaces this.
        const amount = isMissing(row.amount) ? position.price * quantity : amountOf(row.amount)
        if (quantity <= 0) refuse(422, 'Неверное количество')
        return { menuId: position.id, quantity, amount: money(amount) }
      }),
  }
}

export function addBooking(
  cafeId: Id,
  body: Values,
  userId: Id,
  source: Booking['source'] = 'call',
): Booking {
  const given = readBooking(cafeId, body, userId)
  const tiles = departmentsOf(cafeId).flatMap((department) => department.tiles)
  const place = tiles.find(({ id }) => id === given.tileId)
  // A tile of the kind "employee" stands for a person, so it can't be booked while nobody is
  // assigned to it. Tables and bookings without a tile pass.
  if (place?.tileTypeId === 'employee' && !place.userId)
    refuse(422, 'Здесь сейчас никто не работает')
  // A new booking starts unconfirmed, with status 0, and tied to no receipt.
  const booking: Booking = {
    ...given,
    id: nextId('bookings'),
    cafeId,
    addedAt: now(),
    status: 0,
    source,
    receiptId: null,
  }
  db().bookings.push(booking)
  publishBooking(cafeId, 'create', booking.id)
  return booking
}

export function updateBooking(cafeId: Id, body: Values, userId: Id): Booking {
  const booking = bookingWith(cafeId, body.id)
  // The form is read in full before the assign, so a refusal changes nothing. Status, source, time
  // of adding and receipt aren't among the fields read and stay.
  Object.assign(booking, readBooking(cafeId, body, userId))
  publishBooking(cafeId, 'update', booking.id)
  return booking
}

export function confirmBooking(cafeId: Id, body: Values): void {
  const booking = bookingWith(cafeId, body.id)
  // Anything but 1 sets 0, so the same call also takes a confirmation back.
  booking.status = isSame(body.status, 1) ? 1 : 0
  publishBooking(cafeId, 'confirm', booking.id)
}

export function deleteBooking(booking: Booking): void {
  // Puts a new array in place of the old one instead of cutting it, which endBookings relies on.
  db().bookings = db().bookings.filter((one) => one !== booking)
  publishBooking(booking.cafeId, 'delete', booking.id)
}

/** With its receipt a seated booking ends too. */
export function endBookings(receipt: Receipt): void {
  // The loop keeps walking the array it started with while deleteBooking swaps in new ones, so no
  // booking is skipped when several belong to one receipt.
  for (const booking of db().bookings) if (booking.receiptId === receipt.id) deleteBooking(booking)
}
