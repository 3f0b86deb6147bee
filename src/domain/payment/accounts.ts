import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import {
  accountsSum,
  getDefaultAccount,
  precheckSums,
  type PrecheckReceipt,
} from '@/domain/payment/precheck'
import { calculated, changeAccountValue } from '@/domain/payment/precheckCalculator'
import { setPayer } from './payer'

/** Nobody has put anything on the receipt's accounts yet. */
export function isUntouched({ accounts, depositAccounts, discount }: PrecheckReceipt): boolean {
  return !discount && [...accounts, ...depositAccounts].every((account) => !account.value)
}

/** What a receipt comes with: a way to pay it, and its first guest as the one who pays. */
export function offerPayment(receipt: PrecheckReceipt): void {
  fillAccounts(receipt)
  setFirstPayer(receipt)
}

const setFirstPayer = (receipt: PrecheckReceipt) =>
  setPayer(receipt, receipt.customers[0]?.id ?? null)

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
  let rest = precheckSums(receipt).sellingSum
  for (const deposit of deposits) {
    changeAccountValue(receipt, deposit.id, Math.min(rest, deposit.depositBalance))
    rest = roundTo(rest - deposit.value)
  }
  if (rest) changeAccountValue(receipt, account.id, rest)
}

/** Whether accounts, deposits and discount together are what the receipt costs. */
export function isCovered(receipt: PrecheckReceipt): boolean {
  const { accounts, depositAccounts, discount } = receipt
  const covered = accountsSum([...accounts, ...depositAccounts]) + discount
  return roundTo(covered - precheckSums(receipt).sellingSum) === 0
}
