import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import {
  accountsSum,
  dueSums,
  getDefaultAccount,
  type PrecheckReceipt,
} from '@/domain/payment/precheck'
import { calculated, payBy } from '@/domain/payment/precheckCalculator'
import { setPayer } from './payer'

/** Nobody has put anything on the receipt's accounts yet. */
export function isUntouched({ accounts, depositAccounts, discount }: PrecheckReceipt): boolean {
  return !discount && [...accounts, ...depositAccounts].every((account) => !account.value)
}

/** What a receipt comes with: a way to pay it, and the guest who pays. */
export function offerPayment(receipt: PrecheckReceipt): void {
  fillAccounts(receipt)
  setFirstPayer(receipt)
}

/** The first guest whose name is known: what he buys counts for his program. */
function setFirstPayer(receipt: PrecheckReceipt): void {
  const { customers } = receipt
  setPayer(receipt, (customers.find(({ client }) => client) ?? customers[0])?.id ?? null)
}

/** The discount of a receipt, also of one that hasn't been opened and has none yet. */
export function expectedDiscount(receipt: PrecheckReceipt): number {
  return (isUntouched(receipt) ? calculated(receipt, setFirstPayer) : receipt).discount
}

/** First what the guests have left on deposits, the rest on the usual account. */
export function fillAccounts(receipt: PrecheckReceipt): void {
  const account = getDefaultAccount(receipt)
  const isOnAccount = ({ financeId }: { financeId: number }) => sameValue(financeId, account.id)
  const deposits = receipt.depositAccounts.toSorted(
    (one, other) => Number(isOnAccount(other)) - Number(isOnAccount(one)),
  )
  // Whoever pays last is the first to be asked.
  for (const { id } of [...deposits, account].toReversed()) payBy(receipt, id)
}

/** What accounts and deposits still lack of what the receipt costs. */
export const missingSum = (receipt: PrecheckReceipt) =>
  roundTo(dueSums(receipt).due - accountsSum(receipt.accounts))
