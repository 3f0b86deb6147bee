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

export function hasOwnShift(shift: Pick<TerminalShift, 'shiftUser'>): boolean {
  return isShiftOpen(ownShift(shift))
}

/** The cafe's head works without a shift and closes those of others. */
export function isChief(cafeId: number | string): boolean {
  return roleIn(cafeId)?.isCeo ?? false
}
