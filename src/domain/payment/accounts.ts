import { roundTo } from '@/core/format/money'
import { sameValue } from '@/core/values'
import {
  accountsSum,
  dueSums,
  getDefaultAccount,
  type DepositAccount,
  type PrecheckReceipt,
} from '@/domain/payment/precheck'
import { calculated, payBy } from '@/domain/payment/precheckCalculator'
import { setPayer } from './payer'

/** Nobody has put anything on the receipt's accounts yet. */
export function isUntouched({ accounts, depositAccounts, discount }: PrecheckReceipt): boolean {
  return !discount && [...accounts, ...depositAccounts].every((account) => !account.value)
}

/** What a receipt comes with: a way to pay it, and the guest who pays, if possible the one asked for. */
export function offerPayment(receipt: PrecheckReceipt, customerUid?: string): void {
  fillAccounts(receipt, customerUid)
  setFirstPayer(receipt, customerUid)
}

/** The first guest whose name is known: what he buys counts for his program. */
function setFirstPayer(receipt: PrecheckReceipt, customerUid?: string): void {
  const { customers } = receipt
  const known = customers.filter(({ client }) => client)
  const payer = known.find(({ uid }) => uid === customerUid) ?? known[0] ?? customers[0]
  setPayer(receipt, payer?.id ?? null)
}

/** The discount of a receipt, also of one that hasn't been opened and has none yet. */
export function expectedDiscount(receipt: PrecheckReceipt): number {
  return (isUntouched(receipt) ? calculated(receipt, setFirstPayer) : receipt).discount
}

/** First what the guests have left on deposits, the payer's before the others', then the usual account. */
export function fillAccounts(receipt: PrecheckReceipt, customerUid?: string): void {
  const account = getDefaultAccount(receipt)
  const asked = receipt.customers.find(({ uid }) => uid === customerUid)
  const rank = ({ clientId, financeId }: DepositAccount) =>
    (sameValue(clientId, asked?.clientId) ? 2 : 0) + (sameValue(financeId, account.id) ? 1 : 0)
  const deposits = receipt.depositAccounts.toSorted((one, other) => rank(other) - rank(one))
  // Whoever pays last is the first to be asked.
  for (const { id } of [...deposits, account].toReversed()) payBy(receipt, id)
}

/** What accounts and deposits still lack of what the receipt costs. */
export const missingSum = (receipt: PrecheckReceipt) =>
  roundTo(dueSums(receipt).due - accountsSum(receipt.accounts))
