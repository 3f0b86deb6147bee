import { roleIn } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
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

/** Opened before the cafe's and forgotten: it goes on being paid, and today's work isn't its own. */
export function isForgotten(shift: TerminalShiftUser, { shiftCafe }: TerminalShift): boolean {
  return isShiftOpen(shift) && (shift.openShift ?? '') < shiftCafe.start
}

export function hasOwnShift(shift: TerminalShift): boolean {
  const own = ownShift(shift)
  return own !== undefined && isShiftOpen(own) && !isForgotten(own, shift)
}

/** The cafe's head works without a shift and closes those of others. */
export function isChief(cafeId: number | string): boolean {
  return roleIn(cafeId)?.isCeo ?? false
}
