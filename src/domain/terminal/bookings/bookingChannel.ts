import { subscribeChannel } from '@/core/realtime/socket'

/** What the server announces when a cafe's bookings change. */
export interface BookingChannelEvent<B = { id: number }> {
  /** "create" for a new booking; others for other changes. */
  event: string
  /** The booking it is about, and all bookings of the cafe. */
  data: { item: number | string; items: B[] | null }
}

/** Calls back for every change of the cafe's bookings; returns what ends it. */
export function onBookingChange<B>(
  cafeId: number,
  handler: (event: BookingChannelEvent<B>) => void,
  onReturn?: () => void,
): () => void {
  return subscribeChannel(`$id${cafeId}-booking`, handler, onReturn)
}
