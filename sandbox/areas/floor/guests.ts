/*
 * Seats guests, identifies them, gives them bracelets, moves them between tiles and takes them off
 * the floor, together with the receipts they share. Guests point to receipts through receiptIds,
 * so a receipt is shared when several guests hold its id. Each action takes a floorOf snapshot,
 * makes its checks against it and then changes the live objects inside. The lookups of the
 * snapshot don't follow those changes, and moveGuest relies on that. Actions that can leave a
 * receipt without its guest end with sweepReceipts.
 */
import { randomUUID } from 'node:crypto'
import { textOf } from '../../forms.ts'
import { found, isSame, refuse } from '../../rules.ts'
import { db, now, type Client, type Guest, type Id, type Receipt } from '../../state.ts'
import { clientFor } from './clients.ts'
import { endBookings } from './bookings.ts'
import {
  departmentAt,
  floorOf,
  guestOn,
  idOf,
  isMissing,
  isOpen,
  leaveReceipt,
  notInPayment,
  openShift,
  receiptOn,
  startReceipt,
  type Floor,
  type Values,
} from './floor.ts'
import { amountNow, freeCoupon, putOn, sweepReceipts, takeBack } from './sales.ts'

interface Arrival {
  tileId: Id | null
  client?: Client | null
  nfcUid?: string
  name?: string
}

/**
 * Seats without asking whether the client or the bracelet is free; addGuest checks that first. An
 * unknown tile is refused by departmentAt before the guest is stored.
 */
export function seat(cafeId: Id, { tileId, client, nfcUid, name }: Arrival): Guest {
  const guest: Guest = {
    uid: randomUUID(),
    cafeId,
    name: name ?? '',
    clientId: client?.id ?? null,
    nfcUid: nfcUid ?? '',
    receiptIds: [],
    tileId,
    departmentId: departmentAt(cafeId, tileId).id,
    startedAt: now(),
    leftAt: null,
  }
  db().guests.push(guest)
  return guest
}

/**
 * Checks both that the caller may see the client and that he isn't already seated in this cafe, so
 * one client can't stand for two guests at once.
 */
function newcomer(floor: Floor, userId: Id, clientId: unknown): Client {
  const client = clientFor(userId, floor.cafeId, clientId)
  if (floor.guests.some((guest) => guest.clientId === client.id)) {
    refuse(409, 'Этот клиент уже в зале')
  }
  return client
}

/**
 * Only bracelets of this cafe count. One is taken as long as a guest who hasn't left wears it, and
 * is free again after that without any further step.
 */
function freeBracelet(floor: Floor, nfcUid: unknown): string {
  const { uid } = found(
    db().bracelets.find((one) => one.cafeId === floor.cafeId && isSame(one.uid, nfcUid)),
    'Браслет не найден',
  )
  if (floor.guests.some((guest) => guest.nfcUid === uid)) refuse(409, 'Браслет уже занят')
  return uid
}

export function addGuest(cafeId: Id, body: Values, userId: Id): Guest {
  openShift(cafeId)
  const floor = floorOf(cafeId)
  const receipt = isMissing(body.receiptId) ? null : receiptOn(floor, body.receiptId)
  if (receipt) notInPayment(receipt)
  // A guest who joins a receipt sits where that receipt is; a tileId sent along with it is
  // ignored.
  const tileId = receipt ? receipt.tileId : idOf(body.tileId)
  // The result isn't needed: this refuses an unknown tile before the client and the bracelet are
  // looked up.
  departmentAt(cafeId, tileId)
  const client = isMissing(body.clientId) ? null : newcomer(floor, userId, body.clientId)
  const nfcUid = isMissing(body.nfcUid) ? '' : freeBracelet(floor, body.nfcUid)
  const guest = seat(cafeId, { tileId, client, nfcUid })
  // Holding the id is all it takes to join the party. Without a receipt to join, the guest gets an
  // empty one of his own.
  if (receipt) guest.receiptIds.push(receipt.id)
  else startReceipt(cafeId, userId, tileId, [guest])
  return guest
}

/** Off the floor; without a past receipt nothing is left to remember. */
export function leave(guests: Guest[]): void {
  const isPast = (id: Id) => {
    // Searched from the end, where startReceipt puts new receipts. An id that leads to no receipt
    // counts as not past and is dropped.
    const receipt = db().receipts.findLast((one) => one.id === id)
    return receipt !== undefined && !isOpen(receipt)
  }
  const forgotten = new Set<Guest>()
  for (const guest of guests) {
    // A guest with a closed receipt 10 and an open receipt 11 keeps only 10 and stays stored as
    // having left. With 11 alone he would be removed altogether.
    guest.receiptIds = guest.receiptIds.filter(isPast)
    guest.leftAt = now()
    if (!guest.receiptIds.length) forgotten.add(guest)
  }
  if (forgotten.size) db().guests = db().guests.filter((guest) => !forgotten.has(guest))
}

export function removeGuest(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const guest = guestOn(floor, body.customerUid)
  // All his receipts are checked before any sale is taken back, so one that is being paid stops
  // the removal as a whole.
  for (const receipt of floor.receiptsOf(guest)) notInPayment(receipt)
  // Chosen by buyer, not by receipt, so what others bought on a shared receipt stays.
  const sales = floor.sales.filter((sale) => sale.customerUid === guest.uid)
  takeBack(sales, userId, textOf(body.comment))
  leave([guest])
  sweepReceipts(cafeId, userId)
}

export function identify(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const guest = guestOn(floor, body.customerUid)
  // Without this return newcomer would find the guest himself on the floor and refuse his own
  // client.
  if (isSame(guest.clientId, body.clientId)) return
  guest.clientId = newcomer(floor, userId, body.clientId).id
}

export function forgetClient(cafeId: Id, body: Values): void {
  const guest = guestOn(floorOf(cafeId), body.customerUid)
  Object.assign(guest, { clientId: null, name: '' })
}

export function putBraceletOn(cafeId: Id, body: Values): void {
  const floor = floorOf(cafeId)
  const guest = guestOn(floor, body.customerUid)
  // The same bracelet is passed over, since freeBracelet would call it taken by this very guest.
  if (!isSame(guest.nfcUid, body.nfcUid)) guest.nfcUid = freeBracelet(floor, body.nfcUid)
}

export function takeBraceletOff(cafeId: Id, body: Values): void {
  guestOn(floorOf(cafeId), body.customerUid).nfcUid = ''
}

/** Receipts of his own go along; of shared ones he takes his sales to a new receipt. */
export function moveGuest(floor: Floor, userId: Id, guest: Guest, tileId: Id | null): void {
  const department = departmentAt(floor.cafeId, tileId)
  // Moving to the place he already has changes nothing and isn't refused, even during payment.
  if (guest.tileId === tileId && guest.departmentId === department.id) return
  const receipts = floor.receiptsOf(guest)
  const shared = receipts.filter((receipt) => floor.guestsOf(receipt).length > 1)
  // Only shared receipts have to be out of payment, because they lose sales. A receipt of his own
  // just changes its tile. The check runs before the first write.
  for (const receipt of shared) notInPayment(receipt)
  Object.assign(guest, { tileId, departmentId: department.id })
  for (const receipt of receipts) if (!shared.includes(receipt)) receipt.tileId = tileId
  for (const [index, receipt] of shared.entries()) {
    const sales = floor.salesOf(receipt).filter((sale) => sale.customerUid === guest.uid)
    leaveReceipt(guest, receipt)
    // His only receipt is replaced even when he has bought nothing yet, so that he can.
    if (!sales.length && (index > 0 || shared.length < receipts.length)) continue
    const own = startReceipt(floor.cafeId, userId, tileId, [guest])
    // A new receipt has no legal entity until its first sale, but these sales were already made
    // for one, so it is carried over.
    own.legalEntityId = receipt.legalEntityId
    for (const sale of sales) putOn(own, sale)
  }
  sweepReceipts(floor.cafeId, userId)
}

export function relocateGuest(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  moveGuest(floor, userId, guestOn(floor, body.customerUid), idOf(body.tileId))
}

/** The receipt goes with its sales, its guests stay. */
export function deleteReceipt(cafeId: Id, body: Values, userId: Id): void {
  const floor = floorOf(cafeId)
  const receipt = receiptOn(floor, body.receiptId)
  notInPayment(receipt)
  // The sales aren't marked as removed. Each keeps the amount it has at this moment, and its
  // coupon is released.
  for (const sale of floor.salesOf(receipt)) {
    sale.amount = amountNow(sale)
    freeCoupon(sale)
  }
  // The clients are written down now, because guests move on and can't be traced from the receipt
  // later. The guests keep the id, but a deleted receipt no longer counts as open and so drops out
  // of the next snapshot.
  Object.assign(receipt, {
    deletedAt: now(),
    deletedBy: userId,
    deleteComment: textOf(body.comment),
    guestClientIds: clientsOn(floor, receipt),
  })
  endBookings(receipt)
}

export function clientsOn(floor: Floor, receipt: Receipt): Id[] {
  // Guests without a client add nothing, and the set keeps each id once.
  const ids = floor.guestsOf(receipt).flatMap((guest) => guest.clientId ?? [])
  return [...new Set(ids)]
}
