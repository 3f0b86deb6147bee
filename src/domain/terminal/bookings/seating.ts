import { sameValue } from '@/core/values'
import type { Booking } from './bookings'
import type { Id, Receipt, TerminalCustomer } from '../records'

/** What seating a confirmed booking does: a question to ask, or the tile page to open. */
export type Seating =
  /** Seat it on its own tile. */
  | { kind: 'sitTable' }
  /** It names another tile, or none, while a tile is open. */
  | { kind: 'anotherTile' }
  /** It has no tile, and there is none to offer. */
  | { kind: 'noTile' }
  /** Its client is on the floor without a tile, and it has none either. */
  | { kind: 'noTileNoClient' }
  /** Its client already has a receipt: the tile's page asks what becomes of it. */
  | { kind: 'openTile'; tileId: Id; bookingPopup: 'replaceClient' | 'applyToClient' }
  | { kind: 'nothing' }

interface GuestsAndReceipts {
  customers: readonly TerminalCustomer[]
  receipts: readonly Receipt[]
}

/** `openTile` is the tile whose page holds the list of bookings, if any. */
export function seatingFor(
  { tileId, client, clientId }: Booking,
  openTile: Id | null | undefined,
  { customers, receipts }: GuestsAndReceipts,
): Seating {
  if (!client) return { kind: tileId ? 'sitTable' : 'noTile' }
  const guest = customers.find((one) => sameValue(one.clientId, clientId))
  const own = guest ? receipts.filter(({ customerUid }) => customerUid.includes(guest.uid)) : []
  const isHere = sameValue(tileId, openTile)
  if (!own.length) {
    if (!tileId) return { kind: 'noTile' }
    return { kind: openTile && !isHere ? 'anotherTile' : 'sitTable' }
  }
  if (openTile) return { kind: isHere ? 'sitTable' : 'anotherTile' }
  if (tileId) {
    return own.some((receipt) => sameValue(receipt.tileId, tileId))
      ? { kind: 'nothing' }
      : { kind: 'openTile', tileId, bookingPopup: 'replaceClient' }
  }
  return guest?.tileId
    ? { kind: 'openTile', tileId: guest.tileId, bookingPopup: 'applyToClient' }
    : { kind: 'noTileNoClient' }
}
