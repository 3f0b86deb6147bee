/*
 * Runs seatingFor through a table of cases, with one booking, one guest and at most one receipt in
 * each.
 */
import { expect, it } from 'vitest'
import type { Booking } from './bookings'
import { seatingFor } from './seating'

/**
 * The client id 5 leads from the booking to the guest, and the uid "g" from the guest to the
 * receipt.
 */
const guestAt = (tileId: number | null) => [{ uid: 'g', clientId: 5, tileId }] as never
const receiptAt = (tileId: number | null) => [{ customerUid: ['g'], tileId }] as never
const client = {} as never

it.each([
  // booking's client and tile, open tile, guest's tile, receipt's tile (undefined: none) → outcome
  [true, 3, 4, 1, 1, 'anotherTile'],
  [true, null, 4, 1, 1, 'anotherTile'],
  [true, 4, '4', 1, 1, 'sitTable'],
  [true, 3, null, 1, 1, 'openTile 3 replaceClient'],
  [true, 3, null, 3, 3, 'nothing'],
  [true, null, null, 1, 1, 'openTile 1 applyToClient'],
  [true, null, null, null, null, 'noTileNoClient'],
  [true, 3, 4, 1, undefined, 'anotherTile'],
  [true, 3, null, 1, undefined, 'sitTable'],
  [true, null, 4, 1, undefined, 'noTile'],
  [false, 3, 4, 1, 1, 'sitTable'],
  [false, null, 4, 1, 1, 'noTile'],
])('client %s, tile %s on %s, guest %s, receipt %s: %s', (...row) => {
  // An undefined receipt tile means no receipt at all, whereas null means a receipt without a
  // tile.
  const [hasClient, tileId, openTile, guestTile, receiptTile, outcome] = row
  const booking = { tileId, client: hasClient ? client : null, clientId: hasClient ? 5 : null }
  const seating = seatingFor(booking as Booking, openTile, {
    customers: guestAt(guestTile),
    receipts: receiptTile === undefined ? [] : receiptAt(receiptTile),
  })
  // The values join in the order in which seatingFor writes them: kind, tile, popup.
  expect(Object.values(seating).join(' ')).toBe(outcome)
})
