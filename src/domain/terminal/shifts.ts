import type { Ref } from 'vue'
import { sameValue } from '@/core/values'
import * as service from '@/domain/shifts/shifts'
import { noteReopening } from './access'
import type { TerminalShift } from './snapshot'

interface ShiftPicture {
  cafeId: Ref<number>
  shift: Ref<TerminalShift>
  getState(): Promise<void>
}

/** Opens and closes the cafe's shift and those of its employees; the whole picture follows. */
export function useShifts({ cafeId, shift, getState }: ShiftPicture) {
  async function reloadAfter(change: Promise<unknown>): Promise<void> {
    try {
      await change
    } catch (failure) {
      // Another terminal may have opened or closed the shift: this one shows how it stands.
      getState().catch(() => {})
      throw failure
    }
    // The change stands, whatever becomes of the reload; its failure has been reported.
    await getState().catch(() => {})
  }
  const cafeShiftId = () => shift.value.shiftCafe.id

  return {
    openCafeShift: () => reloadAfter(service.openCafeShift(cafeId.value, cafeShiftId())),
    closeCafeShift: () => reloadAfter(service.closeCafeShift(cafeId.value, cafeShiftId())),
    /** By the id of the employee's record in the cafe's shift. */
    openUserShift(id: number) {
      noteReopening(shift.value.shiftUser.find((one) => sameValue(one.id, id)))
      return reloadAfter(service.openUserShift(cafeId.value, id))
    },
    closeUserShift: (id: number) => reloadAfter(service.closeUserShift(cafeId.value, id)),
  }
}
