/*
 * Turns a booking into guests at a tile, with a receipt and the sales that were ordered in
 * advance. seatBooking resolves the tile and the positions first, then looks for a receipt of the
 * booking and a guest already on the floor. Without a receipt, serve finds or starts one, seats
 * the rest of the party on it and sells the orders; with one, a guest may move but nothing is sold
 * again. The booking is then updated or dropped, and the change is published.
 */
import { publishBooking } from '../../realtime.ts'
import { db, type Booking, type Guest, type Id, type MenuPosition } from '../../state.ts'
import { bookingWith } from './bookings.ts'
import { departmentAt, floorOf, idOf, openShift, type Values } from './floor.ts'
import { moveGuest, seat } from './guests.ts'
import { positionOnSale } from './priceList.ts'
import { receiptFor, sell } from './sales.ts'

interface Order {
  position: MenuPosition
  pieces: number
}

/** Makes the booked guests guests of the floor, with what they have ordered. */
export function seatBooking(cafeId: Id, body: Values, userId: Id): void {
  openShift(cafeId)
  const booking = bookingWith(cafeId, body.id)
  const tileId = idOf(body.tileId) || null
  const department = departmentAt(cafeId, tileId)
  // Resolved before anyone is seated or moved, so a failure here leaves the floor as it was.
  // Quantities are rounded up: 1.5 becomes 2 pieces.
  const orders = booking.positions.map(({ menuId, quantity }) => ({
    position: positionOnSale(cafeId, menuId),
    pieces: Math.ceil(quantity),
  }))
  const floor = floorOf(cafeId)
  const receipt = floor.receipts.find((one) => one.id === booking.receiptId)
  const present =
    floor.guests.find((one) => one.clientId !== null && one.clientId === booking.clientId) ??
    (receipt && floor.guestsOf(receipt)[0])

  if (present && tileId !== null) moveGuest(floor, userId, present, tileId)
  if (!receipt) {
    serve(userId, booking, present ?? arrive(booking, tileId), orders)
  } else if (present) {
    // He may have left the others' receipt with this move: the booking follows him.
    booking.receiptId = floorOf(cafeId).receiptsOf(present)[0]?.id ?? receipt.id
  }
  if (present && !receipt && booking.tileId === null) {
    db().bookings = db().bookings.filter((one) => one !== booking)
  } else if (tileId !== null) {
    Object.assign(booking, { tileId, departmentId: department.id })
  }
  publishBooking(cafeId, 'sit', booking.id)
}

function arrive({ cafeId, clientId, name }: Booking, tileId: Id | null): Guest {
  const client = db().clients.find((one) => one.id === clientId && !one.isRemoved)
  return seat(cafeId, { tileId, client, name })
}

function serve(userId: Id, booking: Booking, guest: Guest, orders: Order[]): void {
  const { cafeId, howManyPeople } = booking
  const place = { receipt: null, guest, tileId: guest.tileId }
  const receiptOf = (seller: Id | null) => receiptFor(floorOf(cafeId), userId, place, seller)
  const receipt = receiptOf(orders[0]?.position.legalEntityId ?? null)
  // The first guest sits already, so 4 people need 3 more. They join the receipt before anything
  // is sold, because receiptFor starts a further receipt, for another legal entity, with the party
  // it finds on this one.
  for (let count = 1; count < howManyPeople; count += 1) {
    seat(cafeId, { tileId: guest.tileId }).receiptIds.push(receipt.id)
  }
  for (const { position, pieces } of orders) {
    sell(receiptOf(position.legalEntityId), { position, guest, userId, pieces })
  }
  booking.receiptId = receipt.id
}
