import { toRaw } from 'vue'
import { loyaltyClient, programOf, sumForProgram } from '@/domain/terminal/loyalty'
import type { PrecheckReceipt } from '@/domain/terminal/precheck'
import { changeDiscount, setLoyaltyProgram } from '@/domain/terminal/precheckCalculator'
import { useTerminalStore } from '@/domain/terminal/store'
import { changePrecheck } from '../changePrecheck'

/** The guest that pays, by receipt. It outlasts the form, and a receipt that is prepared anew. */
const chosen = new WeakMap<PrecheckReceipt, string | null>()

/** Names the payer: the first guest to begin with, then whoever the cashier has chosen. */
export function keepPayer(receipt: PrecheckReceipt): void {
  const customerId = chosen.get(toRaw(receipt))
  choosePayer(receipt, customerId === undefined ? (receipt.customers[0]?.id ?? null) : customerId)
}

/** The payer's loyalty program comes along; its discount takes the place of any other. */
export function choosePayer(receipt: PrecheckReceipt, customerId: string | null): void {
  chosen.set(toRaw(receipt), customerId)
  const payer = receipt.customers.find(({ id }) => id === customerId) ?? null
  if (payer?.id === receipt.customerToPrecheck?.id) return
  const terminal = useTerminalStore()
  const client = loyaltyClient(payer?.client)
  const program = programOf(terminal.loyaltyPrograms, client)
  const sellingSumForProgram = sumForProgram(program, receipt.selling, terminal)
  changePrecheck((copy) => {
    copy.customerToPrecheck = payer
    changeDiscount(copy, 0)
    setLoyaltyProgram(copy, { program, client, sellingSumForProgram })
  })
}
