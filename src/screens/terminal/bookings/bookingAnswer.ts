import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { copyOf } from '@/core/records'
import type { Booking } from '@/domain/terminal/bookings/bookings'
import { useTerminalStore } from '@/domain/terminal/store'
import { shownOf } from './bookingChanges'
import { placeAndTime } from './bookingSummary'
import { bookingsMessages } from './messages'

type Answer = 'accept' | 'decline'

/** Saves a stored booking, and answers its guests where the same press does that. */
export function useBookingAnswer(mayUpdate: () => boolean) {
  const terminal = useTerminalStore()
  const { t } = useMessages(bookingsMessages)
  let given: { answer: Answer; shown: Booking } | undefined

  return {
    /** What the next save answers, and the booking as it stands on the screen. */
    give(answer: Answer | undefined, shown: Booking) {
      given = answer && { answer, shown: copyOf(shown) }
    },
    /** A changed time that has arrived says nothing of the answer. */
    hasArrived: ({ status }: Booking) => given && status === (given.answer === 'accept' ? 1 : 0),
    async save(booking: Booking, before: Booking) {
      if (given && !isEqual(shownOf(booking), shownOf(given.shown))) {
        // Nobody may be promised another time than the one that was read.
        const change = placeAndTime(booking)
        notify.danger(t('bookingChangedFirst', { change }), 10_000)
        throw new Error('The booking was changed before it was answered')
      }
      const isChanged = !isEqual(shownOf(booking), shownOf(before))
      if (mayUpdate() && (isChanged || !given)) await terminal.bookingUpdate(booking)
      if (given?.answer === 'accept') await terminal.bookingAccept(booking)
      if (given?.answer === 'decline') await terminal.bookingDecline(booking)
    },
  }
}
