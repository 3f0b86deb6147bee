/*
 * Supplies the entry for the bookings tab: messages, permissions and the store are fetched once,
 * and the function handed back works out label, counter and permission on each call.
 */
import { useMessages } from '@/core/i18n/messages'
import { usePermissions } from '@/core/session/permissions'
import { useTerminalStore } from '@/domain/terminal/store'
import { useIsPast } from '@/screens/shared/bookings/pastBookings'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import type { TabEntry } from '@/ui/layout/tabs'
import { bookingsMessages } from './messages'

/** Gives the tab of all bookings, with the number of those that wait for an answer. */
export function useBookingsTab() {
  const { t } = useMessages(bookingsMessages, terminalMessages)
  const { can } = usePermissions()
  const terminal = useTerminalStore()
  const isPast = useIsPast()
  // A booking with status 0 stops counting once isPast holds for it, so the number can fall
  // without an answer.
  return (hasRoom: boolean): TabEntry => ({
    name: 'BOOKING',
    text: t(hasRoom ? 'bookings' : 'bookingShort'),
    icon: 'calendar-2',
    counter: terminal.departmentBooking.filter((one) => one.status === 0 && !isPast(one)).length,
    isAllowed: can('terminal_booking_view'),
  })
}
