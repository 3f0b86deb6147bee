import { getDay } from '@/domain/shifts/shifts'
import { useTerminalStore } from '@/domain/terminal/store'

/** Gives a quiet look at shifts and bookings as others leave them. */
export function useDay() {
  const terminal = useTerminalStore()

  return async () => {
    const { cafeId, shift, booking } = terminal
    const day = await getDay(cafeId).catch(() => undefined)
    // What was done here meanwhile is newer than the answer.
    if (day && terminal.shift === shift) terminal.shift = day.shift
    if (day && terminal.booking === booking) terminal.updateBookingState(day.booking)
  }
}
