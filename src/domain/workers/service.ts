/*
 * Exchanges staff data with the server: reads employees, cafes, rights and open invitations, and
 * sends invitations, changed rights and dismissals. The list that getEmployees reads also serves
 * invite, which looks there for an invitation like its own. Before a dismissal, workOf derives
 * from a terminal snapshot what it would break off.
 */
import { momentOf } from '@/core/format/utc'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { serverNow } from '@/core/http/serverClock'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { Permission } from '@/core/session/records'
import { sameValue } from '@/core/values'
import type { RightRecord } from '@/domain/roles/rights'
import { isShiftOpen } from '@/domain/terminal/access'
import { readPicture, readShift, type TerminalSnapshot } from '@/domain/terminal/snapshot'
import type { EmployeeAnswer, Named } from './records'

/**
 * Each part may be absent, so whoever reads an answer falls back to an empty list.
 */
interface EmployeesAnswer {
  employees?: EmployeeAnswer[]
  cafes?: { cafe: Named; roles?: Named[]; departments?: Named[] }[]
  /** Every right there is. */
  permissions?: RightRecord[]
  /** What nobody has accepted or declined yet. */
  invitations?: { id: number; email: string; cafe: Named; role: Named }[]
}

export const getEmployees = () => http.get<EmployeesAnswer>('/api/employees/employees')

interface WorkerInvite {
  cafeId: number
  roleId: number
  /** 0: none. */
  departmentId: number
  email: string
}

export const invite = makeOnce(
  'invitation',
  (invitation: WorkerInvite) => http.post('/api/employees/employees/invite', invitation),
  {
    rows: async () => (await getEmployees()).invitations ?? [],
    // A row nests its cafe and role, while the request has flat ids; the row is flattened first so
    // that the two can be compared. It tells no department.
    isLike: ({ email, cafe, role }, invitation) =>
      holds({ email, cafeId: cafe.id, roleId: role.id }, invitation),
    called: ({ email }) => email,
    place: ({ cafeId }) => cafeId,
  },
)

interface JobChange {
  cafeId: number
  userId: number
  roleId: number
  permissions: Permission[]
}

export const updateJobPermissions = (change: JobChange) =>
  http.change('/api/employees/employees/update', change)

/** What a dismissal breaks off: bookings to come at the person's places, and his running shift. */
export async function workOf(cafeId: number, userId: number) {
  const { department, booking, shift } = readPicture(
    await http.get<TerminalSnapshot>(apiPath`/api/cafe/${cafeId}/terminal`),
  )
  // A department may come without tiles and a tile without an employee; neither may break the
  // search.
  const places = department
    .flatMap(({ tiles }) => tiles ?? [])
    .filter(({ employee }) => sameValue(employee?.id, userId))
  // The end counts, not the start: at 19:00 a booking from 18:00 to 20:00 is still included.
  const bookings = booking.filter(
    ({ tileId, endDate }) =>
      places.some(({ id }) => sameValue(id, tileId)) && momentOf(endDate) > serverNow(),
  )
  // Undefined when the person has no entry in the shift. The `own!` below holds only while
  // isShiftOpen answers false for that.
  const own = readShift(shift).shiftUser.find((one) => sameValue(one.userId, userId))
  return { bookings, atWorkSince: isShiftOpen(own) ? own!.openShift : null }
}

export const removeJob = gone((cafeId: number, userId: number) =>
  http.post('/api/employees/employees/delete', { cafeId, userId }),
)
