import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { closedShift, type TerminalSnapshot } from '@/domain/terminal/snapshot'

/** Shifts and bookings as they stand, asked for without a progress bar or a notice. */
export async function getDay(cafeId: number) {
  const { shift, booking } = await http.get<Pick<TerminalSnapshot, 'shift' | 'booking'>>(
    apiPath`/api/cafe/${cafeId}/terminal`,
    { counted: false, silent: true },
  )
  // A cafe without a working day in its week has no shift of its own.
  return { shift: { ...shift, shiftCafe: shift.shiftCafe ?? closedShift().shiftCafe }, booking }
}

export const openCafeShift = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/shift/cafe/open`, {
    id,
    // The server's form; the terminal names no cashier and never reopens a closed shift.
    cashierName: '',
    cashierInn: 0,
    reopen: false,
  })

export const closeCafeShift = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/shift/cafe/close`, { id })

/** `id` is that of the employee's record in the cafe's shift. */
export const openUserShift = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/shift/user/open`, { id })

export const closeUserShift = (cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/shift/user/close`, { id })
