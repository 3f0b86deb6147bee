import { shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalShiftSource, type StatisticsReceiptDetail } from '@/domain/shifts/shiftSource'

/** The report of the terminal's shift, and the receipt that was opened from it. */
export function useShiftReport() {
  const source = terminalShiftSource(useTerminalStore().cafeId)
  const receipt = shallowRef<StatisticsReceiptDetail | null>(null)
  const load = latest(source.getReceipt, (answer) => (receipt.value = answer))

  return {
    source,
    receipt,
    toCheck: ({ checkId }: { checkId: number }) => load(checkId),
    toShift: () => (receipt.value = null),
  }
}
