import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { calculated } from '@/domain/payment/precheckCalculator'
import { useTerminalStore } from '@/domain/terminal/store'

/** Changes the receipt in payment by the calculator; a change that fails leaves it as it was. */
export function changePrecheck(change: (copy: PrecheckReceipt) => void): void {
  const terminal = useTerminalStore()
  const receipt = terminal.activePrecheckReceipt
  if (receipt) terminal.updatePrecheckReceipt(calculated(receipt, change))
}
