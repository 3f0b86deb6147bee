import { useCafeStore } from '@/domain/cafe/store'
import type { TerminalShift } from '@/domain/terminal/snapshot'
import { useTerminalStore } from '@/domain/terminal/store'
import { hasSameContent } from '@/domain/terminal/unchanged'

/**
 * Gives a quiet look at what is changed at other tills and in the office, and no answer of the floor
 * tells: shifts, opening hours, what stands on receipts. The cafe's profile has it all, and is a
 * thousandth of the terminal's picture. Of shifts it may tell less, such as nothing while the cafe is
 * closed: it only shows that they have changed, and then the picture is read.
 */
export function useProfileLook() {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()
  const shiftsIn = ({ shiftCafe, shiftUser }: Partial<TerminalShift>) => [shiftCafe, shiftUser]
  /** As the profile told of them when the picture was read. */
  let known = shiftsIn(cafe.shift as TerminalShift)

  return async () => {
    const { cafeId } = terminal
    const profile = await terminal.readProfile().catch(() => undefined)
    if (!profile || terminal.cafeId !== cafeId) return
    cafe.setState(profile)
    const told = shiftsIn(profile.shift as TerminalShift)
    if (hasSameContent(known, told)) return
    const { shift } = terminal
    await terminal.followTerms(0)
    // Without a line the next look tries again.
    if (terminal.shift !== shift) known = told
  }
}
