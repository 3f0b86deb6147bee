import { computed, type Ref } from 'vue'
import { momentOf } from '@/core/format/utc'
import { apiPath } from '@/core/http/apiPath'
import { http, telling } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import { sameValue } from '@/core/values'
import { bookingBody, makeBooking, takeBookings, type Booking } from './bookings'
import type { TerminalSnapshot } from '../snapshot'

type BookingAnswer = Partial<Booking>

interface BookedFloor {
  cafeId: Ref<number>
  booking: Ref<Booking[]>
  getStateReceipts(): Promise<void>
}

interface Seating {
  booking: Pick<Booking, 'id' | 'tileId'>
  cafeId: number
}

const pathIn = (cafeId: number) => apiPath`/api/cafe/${cafeId}/terminal/booking/`

/** What is done with the cafe's reservations; every answer holds all of them. */
export function useBookings({ cafeId, booking, getStateReceipts }: BookedFloor) {
  function updateBookingState(bookings: readonly BookingAnswer[] | null) {
    booking.value = takeBookings(booking.value, bookings ?? [])
  }

  function setBooking(added: BookingAnswer) {
    booking.value = [...booking.value, makeBooking(added)]
  }

  function toggleBookingInfo({ _id }: Pick<Booking, '_id'>) {
    booking.value = booking.value.map((one) => {
      const _isInfoOpen = one._id === _id && !one._isInfoOpen
      return one._isInfoOpen === _isInfoOpen ? one : { ...one, _isInfoOpen }
    })
  }

  /** Another cafe may be open by then. */
  const take = (cafe: number, bookings: readonly BookingAnswer[] | null) =>
    cafeId.value === cafe && updateBookingState(bookings)

  async function readBookings(cafe = cafeId.value): Promise<Booking[]> {
    const before = booking.value
    const snapshot = await http.get<TerminalSnapshot>(apiPath`/api/cafe/${cafe}/terminal`)
    // What the channel has told meanwhile is newer.
    if (booking.value === before) take(cafe, snapshot.booking)
    return (snapshot.booking ?? []).map(makeBooking)
  }

  const create = makeOnce(
    'booking',
    async (cafe: number, created: Booking) => {
      const { all, changed } = await http.post<{ all: BookingAnswer[]; changed: { id: number } }>(
        `${pathIn(cafe)}add`,
        bookingBody(created),
      )
      take(cafe, all)
      return changed.id
    },
    {
      rows: (cafe: number) => readBookings(cafe),
      shown: () => booking.value,
      isLike: (row, _, sent) => isBookedAs(row, sent),
      called: (_, { name }) => name,
      answer: ({ id }) => id,
    },
  )

  /** Bookings that were made on this device, and the one that is being made. */
  const made = new Set<number>()
  let making: Promise<unknown> = Promise.resolve()

  async function change(path: string, body: object, cafe = cafeId.value) {
    take(cafe, await http.change<BookingAnswer[]>(pathIn(cafe) + path, body))
  }

  const remove = gone(async (cafe: number, id: number) =>
    take(cafe, await http.post<BookingAnswer[]>(`${pathIn(cafe)}delete`, { id })),
  )

  return {
    /** All of them: the screens narrow them down by tile and state. */
    departmentBooking: computed(() => booking.value),
    updateBookingState,
    setBooking,
    toggleBookingInfo,
    /** All of them as the server holds them now: the channel may have been down. */
    readBookings,
    /** Resolves with the id of the new booking. */
    bookingCreate(created: Booking) {
      const work = create(cafeId.value, created)
      making = work.then(
        (id) => made.add(Number(id)),
        () => {},
      )
      return work
    },
    /** Whether it was made here: the channel may tell of it before the request is answered. */
    async hasMadeBooking(id: number | string) {
      await making
      return made.has(Number(id))
    },
    async bookingUpdate(changed: Booking) {
      const cafe = cafeId.value
      const path = `${pathIn(cafe)}update`
      const { all } = await http.change<{ all: BookingAnswer[] }>(path, bookingBody(changed))
      take(cafe, all)
    },
    async bookingRemove({ id }: Pick<Booking, 'id'>) {
      await remove(cafeId.value, id)
      // Where it was gone already, no answer has told.
      booking.value = booking.value.filter((one) => !sameValue(one.id, id))
    },
    bookingAccept: ({ id }: Pick<Booking, 'id'>) => change('confirm', { id, status: 1 }),
    bookingDecline: ({ id }: Pick<Booking, 'id'>) => change('confirm', { id, status: 0 }),
    /** The guests and their receipts follow as soon as they are loaded. */
    bookingSitTable: async ({ booking: { id, tileId }, cafeId: cafe }: Seating) => {
      take(cafe, await telling(http.post<BookingAnswer[]>(`${pathIn(cafe)}sit`, { id, tileId })))
      getStateReceipts().catch(() => {})
    },
  }
}

/** The server knows the client and the positions by their ids, and writes times in its own way. */
function isBookedAs(row: Booking, sent: Booking): boolean {
  const { name, phone, comment, howManyPeople, tileId, clientId } = sent
  const positions = sent.positions.map(({ menuId, quantity, amount }) => ({
    menuId,
    quantity,
    amount,
  }))
  return (
    momentOf(row.reservationDate) === momentOf(sent.reservationDate) &&
    momentOf(row.endDate) === momentOf(sent.endDate) &&
    holds(row, { name, phone, comment, howManyPeople, tileId, clientId, positions })
  )
}
