import { notify } from '@/core/device/notify'
import { sumOf } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { loyaltyClient } from '@/domain/payment/loyalty'
import { preparePrecheck, type PrecheckReceipt } from '@/domain/payment/precheck'
import { followTerms } from '@/domain/payment/payer'
import { calculated, changeDiscountPayedBonus, settle } from '@/domain/payment/precheckCalculator'
import { unsettledMessages, useUnsettledPayments } from '@/domain/payment/unsettled'
import type { Id } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { paymentMessages } from './messages'

/**
 * Brings the receipts in payment up to date with the floor, after an answer from the server: other
 * tills may have closed or changed them, and a payment may have used up a deposit. A receipt that
 * has changed comes as a new one.
 */
export function followFloor(): void {
  const terminal = useTerminalStore()
  const shown = terminal.activePrecheckReceipt
  terminal.precheckReceipts = terminal.precheckReceipts.flatMap((receipt) => {
    const present = preparedNow(receipt)
    if (!present) return dropped(receipt)
    if (hasSameSales(receipt, present) && hasItsAccounts(receipt, present)) {
      terminal.updatePrecheckReceipt(withBalancesOf(present, receipt))
      return receipt
    }
    if (receipt === shown) notify.danger(useMessages(paymentMessages).t('receiptChanged'))
    return present
  })
}

let cancelled: Id | undefined

/** Its payment was cancelled here, though no answer has said so: once it shows, it is no news. */
export const expectCancelled = (receiptId?: Id) => void (cancelled = receiptId)

function dropped({ receiptId }: PrecheckReceipt): [] {
  const { cafeId, receipts } = useTerminalStore()
  const { t } = useMessages(paymentMessages, unsettledMessages)
  const unsettled = useUnsettledPayments()
  const isOpen = receipts.some(({ id }) => sameValue(id, receiptId))
  if (isOpen && sameValue(receiptId, cancelled)) return []
  if (isOpen) notify.danger(t('paymentTakenBack'))
  else if (unsettled.isKnown(receiptId)) unsettled.tell(cafeId, receiptId, t('receiptClosed'))
  // Somebody else has closed it, and sees to its fiscal receipt.
  else notify.info(`#${receiptId} · ${t('closedElsewhere')}`, 10_000)
  return []
}

/** The receipt as it would be prepared now; none when it isn't in payment any more. */
function preparedNow({ receiptId }: PrecheckReceipt): PrecheckReceipt | undefined {
  const { receipts, customers, selling, finance } = useTerminalStore()
  const receipt = receipts.find(({ id }) => sameValue(id, receiptId))
  if (!receipt) return undefined
  const owner = { tileId: receipt.tileId, customerUid: receipt.customerUid[0] }
  return preparePrecheck({ receipts: [receipt], customers, selling, finance }, owner)[0]
}

/** By the sales behind the lines: a line that was split here is still the same. */
function hasSameSales(one: PrecheckReceipt, other: PrecheckReceipt): boolean {
  const [before, now] = [one, other].map(({ selling }) => {
    const sales = selling.flatMap((line) => line.merged).toSorted((a, b) => a - b)
    return `${sales} ${sumOf(selling, (line) => line.amount)}`
  })
  return before === now
}

/** An account was hidden meanwhile, or the first one made. Another one more changes no payment. */
function hasItsAccounts({ accounts }: PrecheckReceipt, present: PrecheckReceipt): boolean {
  const isThere = ({ id }: { id: Id }) => present.accounts.some((one) => sameValue(one.id, id))
  return accounts.length ? accounts.every(isThere) : !present.accounts.length
}

function withBalancesOf(present: PrecheckReceipt, receipt: PrecheckReceipt): PrecheckReceipt {
  return calculated(receipt, (copy) => {
    for (const deposit of copy.depositAccounts) {
      const now = present.depositAccounts.find(
        (one) => one.clientId === deposit.clientId && sameValue(one.financeId, deposit.financeId),
      )
      deposit.depositBalance = now?.depositBalance ?? 0
    }
    if (copy.depositAccounts.some((one) => one.value > one.depositBalance)) settle(copy)
    const payer = present.customers.find(({ id }) => id === copy.customerToPrecheck?.id)
    if (payer) copy.customerToPrecheck = payer
    const bonuses = Math.max(loyaltyClient(payer?.client)?.bonusBalance ?? 0, 0)
    if (copy.discountPayedBonus > bonuses) changeDiscountPayedBonus(copy, bonuses)
    else followTerms(copy)
  })
}
