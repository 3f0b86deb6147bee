import { sameValue } from '@/core/values'
import { linesForProgram, loyaltyClient, programOf } from '@/domain/payment/loyalty'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { calculated, setLoyaltyProgram } from '@/domain/payment/precheckCalculator'
import { useTerminalStore } from '@/domain/terminal/store'

/**
 * Names the guest who pays. The loyalty program comes along; its discount takes the place of any
 * other.
 */
export function setPayer(copy: PrecheckReceipt, customerId: string | null): void {
  const payer = copy.customers.find(({ id }) => id === customerId) ?? null
  if (payer?.id === copy.customerToPrecheck?.id) return
  copy.customerToPrecheck = payer
  applyTerms(copy)
}

/**
 * Gives the payer what his program grants him by now: another receipt may have taken him to its next
 * step. What was given by hand stays, as does what the guest has been told of a program that is gone.
 */
export function followTerms(copy: PrecheckReceipt): void {
  const client = loyaltyClient(copy.customerToPrecheck?.client)
  const program = programOf(useTerminalStore().loyaltyPrograms, client)
  if (!program || copy.discountReceipt) return
  const isSame = sameValue(program.id, copy.loyaltyProgram?.id)
  const isGiven = copy.discountLoyalty === calculated(copy, applyTerms).discountLoyalty
  // Bonuses that are written off stay, and nobody is disturbed who is typing a sum.
  if (isSame && (isGiven || program.loyaltyType === 'accumulative')) copy.loyaltyProgram = program
  else applyTerms(copy)
}

function applyTerms(copy: PrecheckReceipt): void {
  const terminal = useTerminalStore()
  const client = loyaltyClient(copy.customerToPrecheck?.client)
  const program = programOf(terminal.loyaltyPrograms, client)
  const covered = linesForProgram(program, copy.selling, terminal)
  setLoyaltyProgram(copy, { program, client, coveredIds: covered.map(({ id }) => id) })
}
