import { editedParts } from '@/domain/cafe/records'
import { getCafeProfile } from '@/domain/cafe/service'
import { useCafeStore } from '@/domain/cafe/store'
import { closedShift, type TerminalShift } from '@/domain/terminal/snapshot'
import { useTerminalStore } from '@/domain/terminal/store'
import { hasSameContent } from '@/domain/terminal/unchanged'

const quietly = { counted: false, silent: true }

/**
 * Gives a quiet look at what is changed at other tills and in the office, and no answer of the floor
 * tells: shifts, what stands on receipts, and the printer of deposits. The cafe's profile has it all,
 * and is a thousandth of the terminal's picture.
 */
export function useProfileLook() {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()

  return async () => {
    const { cafeId, shift } = terminal
    const profile = await getCafeProfile(cafeId, quietly).catch(() => undefined)
    if (!profile || terminal.cafeId !== cafeId) return
    const { billPreview, depositPrintSettingsShared } = editedParts(profile)
    cafe.billPreview = billPreview
    cafe.depositPrintSettingsShared = depositPrintSettingsShared
    cafe.depositPrintSettings = cafe.depositPrintSettingsLocal ?? depositPrintSettingsShared
    const now = profile.shift as TerminalShift
    // A cafe without a working day in its week has no shift of its own.
    const fresh = { ...now, shiftCafe: now.shiftCafe ?? closedShift().shiftCafe }
    // What was done here meanwhile is newer than the answer.
    if (terminal.shift === shift && !hasSameContent(shift, fresh)) terminal.shift = fresh
  }
}
