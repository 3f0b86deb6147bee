import { loyaltyClient, programOf, sumForProgram } from '@/domain/payment/loyalty'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { changeDiscount, setLoyaltyProgram } from '@/domain/payment/precheckCalculator'
import { useTerminalStore } from '@/domain/terminal/store'

/**
 * Names the guest who pays. The loyalty program comes along; its discount takes the place of any
 * other.
 */
export function setPayer(copy: PrecheckReceipt, customerId: string | null): void {
  const payer = copy.customers.find(({ id }) => id === customerId) ?? null
  if (payer?.id === copy.customerToPrecheck?.id) return
  const terminal = useTerminalStore()
  const client = loyaltyClient(payer?.client)
  const program = programOf(terminal.loyaltyPrograms, client)
  const sellingSumForProgram = sumForProgram(program, copy.selling, terminal)
  copy.customerToPrecheck = payer
  changeDiscount(copy, 0)
  setLoyaltyProgram(copy, { program, client, sellingSumForProgram })
}
