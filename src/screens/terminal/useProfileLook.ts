import { useCafeStore } from '@/domain/cafe/store'
import { readShift, type TerminalShift } from '@/domain/terminal/snapshot'
import { useTerminalStore } from '@/domain/terminal/store'
import { hasSameContent } from '@/domain/terminal/unchanged'

/**
 * Gives a quiet look at what is changed at other tills and in the office, and no answer of the floor
 * tells: shifts, opening hours, what stands on receipts. The cafe's profile has it all, and is a
 * thousandth of the terminal's picture.
 */
export function useProfileLook() {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()

  return async () => {
    const { cafeId, shift } = terminal
    const profile = await terminal.readProfile().catch(() => undefined)
    if (!profile || terminal.cafeId !== cafeId) return
    cafe.setState(profile)
    const fresh = readShift(profile.shift as TerminalShift)
    // What was done here meanwhile is newer than the answer.
    if (terminal.shift === shift && !hasSameContent(shift, fresh)) terminal.shift = fresh
  }
}
