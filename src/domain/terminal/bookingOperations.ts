/*
 * Offers the actions on a cafe's reservations around a list that the caller owns. Each request
 * goes through `post`, which puts the full list from the answer in place of the old one, so no
 * action edits a single row itself. Only seating goes further and has the receipts loaded
 * afterwards.
 */
import { computed, type Ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { bookingBody, makeBooking, type Booking } from './bookings'

type BookingAnswer = Partial<Booking>

interface BookedFloor {
  cafeId: Ref<number>
  booking: Ref<Booking[]>
  getStateReceipts(): Promise<void>
}

/**
 * The cafe is named by the caller here, as it needn't be the open one.
 */
interface Seating {
  booking: Pick<Booking, 'id' | 'tileId'>
  cafeId: number
}

/** What is done with the cafe's reservations; every answer holds all of them. */
export function useBookings({ cafeId, booking, getStateReceipts }: BookedFloor) {
  // `makeBooking` gives each row a new `_id` and, unless the answer says otherwise, closed
  // details, so an `_id` kept from before an answer finds nothing after it.
  function updateBookingState(bookings: readonly BookingAnswer[]) {
    booking.value = bookings.map(makeBooking)
  }

  function setBooking(added: BookingAnswer) {
    booking.value.push(makeBooking(added))
  }

  function toggleBookingInfo({ _id }: Pick<Booking, '_id'>) {
    // Opening one closes the others; a second call for the same one closes it.
    for (const one of booking.value) one._isInfoOpen = one._id === _id && !one._isInfoOpen
  }

  async function post<T>(
    path: string,
    body: object,
    listOf: (answer: T) => BookingAnswer[],
    cafe = cafeId.value,
  ): Promise<T> {
    const answer = await http.post<T>(apiPath`/api/cafe/${cafe}/terminal/booking/` + path, body)
    // The user may have switched cafes while waiting. A list for cafe 1 that arrives when 2 is
    // open isn't shown, but the caller still gets the answer.
    if (cafeId.value === cafe) updateBookingState(listOf(answer))
    return answer
  }

  const save = (path: string, changed: Booking) =>
    post<{ all: BookingAnswer[]; changed: { id: number } }>(
      path,
      bookingBody(changed),
      (answer) => answer.all,
    )
  // Without `cafe` the default in `post` applies, which is the cafe open at the time of the call.
  const change = async (path: string, body: object, cafe?: number) =>
    void (await post<BookingAnswer[]>(path, body, (bookings) => bookings, cafe))

  return {
    /** All of them: the screens narrow them down by tile and state. */
    departmentBooking: computed(() => booking.value),
    updateBookingState,
    setBooking,
    toggleBookingInfo,
    /** Resolves with the id of the new booking. */
    bookingCreate: async (created: Booking) => (await save('add', created)).changed.id,
    bookingUpdate: async (changed: Booking) => void (await save('update', changed)),
    bookingRemove: ({ id }: Pick<Booking, 'id'>) => change('delete', { id }),
    // Accepting and declining share one path and differ only in the status sent.
    bookingAccept: ({ id }: Pick<Booking, 'id'>) => change('confirm', { id, status: 1 }),
    bookingDecline: ({ id }: Pick<Booking, 'id'>) => change('confirm', { id, status: 0 }),
    /** The guests and their receipts follow as soon as they are loaded. */
    bookingSitTable: async ({ booking: { id, tileId }, cafeId: cafe }: Seating) => {
      await change('sit', { id, tileId }, cafe)
      // This isn't awaited, and its failure is swallowed: the guests are seated by then, and a
      // rejection would look as if they weren't.
      getStateReceipts().catch(() => {})
    },
  }
}
