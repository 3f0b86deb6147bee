import { hasOwnShift, isChief } from '@/domain/terminal/access'
import { useTerminalStore } from '@/domain/terminal/store'

/** Whether the user may work in the departments: the cafe's head always, others in their shift. */
export function mayWork(): boolean {
  const { cafeId, shift } = useTerminalStore()
  return isChief(cafeId) || hasOwnShift(shift)
}
