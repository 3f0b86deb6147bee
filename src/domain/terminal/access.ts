import { momentOf } from '@/core/format/utc'
import { roleIn } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { workDateOf } from '@/domain/cafe/workHours'
import type { TerminalShift, TerminalShiftUser } from './snapshot'

/** A closed shift keeps its opening time. */
export function isShiftOpen(shift: TerminalShiftUser | undefined): boolean {
  return Boolean(shift?.openShift) && shift?.closeShift === null
}

/** The signed-in user's record in the cafe's shift. */
export function ownShift({ shiftUser }: Pick<TerminalShift, 'shiftUser'>) {
  const userId = useUserStore().user?.id
  return shiftUser.find((shift) => sameValue(shift.userId, userId))
}

/**
 * Open since an earlier working day: it goes on being paid, and today's work isn't its own. A cafe
 * that was closed by mistake and opened again sends nobody home.
 */
export function isForgotten(shift: TerminalShiftUser, { shiftCafe }: TerminalShift): boolean {
  if (!isShiftOpen(shift) || !shiftCafe.start) return false
  const { changeWeek } = useCafeStore()
  const dayOf = (time: string) => workDateOf(changeWeek, momentOf(time))
  return dayOf(shift.openShift!) < dayOf(shiftCafe.start)
}

export function hasOwnShift(shift: TerminalShift): boolean {
  const own = ownShift(shift)
  return own !== undefined && isShiftOpen(own) && !isForgotten(own, shift)
}

/** The cafe's head works without a shift and closes those of others. */
export function isChief(cafeId: number | string): boolean {
  return roleIn(cafeId)?.isCeo ?? false
}
