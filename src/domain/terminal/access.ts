import { momentOf } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { onDevice } from '@/core/onDevice'
import { roleIn } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { hoursOn, workDateOf } from '@/domain/cafe/workHours'
import type { TerminalShift, TerminalShiftUser } from './snapshot'

/** A closed shift keeps its opening time. */
export function isShiftOpen(shift: TerminalShiftUser | undefined): boolean {
  return Boolean(shift?.openShift) && shift?.closeShift === null
}

/** The signed-in user's record in the cafe's shift: the open one, where he has had others. */
export function ownShift({ shiftUser }: Pick<TerminalShift, 'shiftUser'>) {
  const userId = useUserStore().user?.id
  const own = shiftUser.filter((shift) => sameValue(shift.userId, userId))
  return own.find(isShiftOpen) ?? own[0]
}

interface Reopening {
  openShift: string
  at: number
}
const reopened = ({ userId }: TerminalShiftUser) =>
  onDevice<Reopening>('reopened', useCafeStore().cafe.id, userId)

/**
 * A closed shift is opened again. Some servers then go on with the same record and its first opening:
 * nobody could tell it from one that was never closed.
 */
export function noteReopening(shift: TerminalShiftUser | undefined): void {
  const { openShift, closeShift } = shift ?? {}
  if (shift && openShift && closeShift) reopened(shift).write({ openShift, at: serverNow() })
}

/**
 * Open since an earlier working day: it goes on being paid, and today's work isn't its own. A cafe
 * that was closed by mistake and opened again sends nobody home.
 */
export function isForgotten(shift: TerminalShiftUser, { shiftCafe }: TerminalShift): boolean {
  if (!isShiftOpen(shift) || !shiftCafe.start) return false
  const { changeWeek } = useCafeStore()
  const again = reopened(shift).read()
  const opened = again?.openShift === shift.openShift ? again.at : momentOf(shift.openShift)
  return workDateOf(changeWeek, opened) < workDateOf(changeWeek, momentOf(shiftCafe.start))
}

/** Round the clock nothing opens: the next shift is due that long after the last one. */
const longDay = 23 * 60 * 60_000

/** The cafe is open since an earlier working day: today's sales go into that one's shift. */
export function isDayForgotten({ shiftCafe }: TerminalShift, now: number): boolean {
  const opened = momentOf(shiftCafe.start)
  if (shiftCafe.status !== 'opened' || !opened) return false
  const { changeWeek } = useCafeStore()
  const today = workDateOf(changeWeek, now)
  const { opening, closing } = hoursOn(changeWeek, today) ?? { opening: 0, closing: 0 }
  if (opening === closing || workDateOf(changeWeek, opened) >= today) return false
  return now >= (closing - opening < longDay ? opening : opened + longDay)
}

export function hasOwnShift(shift: TerminalShift): boolean {
  const own = ownShift(shift)
  return own !== undefined && isShiftOpen(own) && !isForgotten(own, shift)
}

/** The cafe's head works without a shift and closes those of others. */
export function isChief(cafeId: number | string): boolean {
  return roleIn(cafeId)?.isCeo ?? false
}
