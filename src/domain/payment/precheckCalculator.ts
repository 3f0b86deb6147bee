import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import { sameValue } from '@/core/values'
import { spreadDiscount } from './discountShares'
import { discountPercent, type LoyaltyProgram } from './loyalty'
import {
  accountsSum,
  byUse,
  kindOf,
  makePrecheckReceipt,
  precheckSums,
  type Claim,
  type DepositAccount,
  type FinanceAccount,
  type PaymentPlan,
  type PrecheckReceipt,
} from './precheck'
import type { Id, SaleLine } from '@/domain/terminal/records'

// What holds after every change: no account and no deposit is below 0 or above what it may carry;
// accounts, deposits and discount together never exceed the receipt; the lines carry the whole
// discount. They may fall short of the receipt while the cashier types; then it can't be paid.
//
// The amounts always follow from the plan: what each account is meant to pay, one after the other.
// So money that a smaller discount sets free goes back to where a larger one has taken it from.

type AnyAccount = FinanceAccount | DepositAccount

interface ProgramChoice {
  program: LoyaltyProgram | null
  /** The paying guest's client. */
  client: { loyaltyBillSum: number } | null
  /** The lines that the program covers. */
  coveredIds: readonly number[]
}

/** The receipt after a change; the given one stays as it is, also when the change fails. */
export function calculated(
  receipt: PrecheckReceipt,
  change: (copy: PrecheckReceipt) => void,
): PrecheckReceipt {
  const copy = makePrecheckReceipt({
    ...receipt,
    depositAccounts: receipt.depositAccounts.map((deposit) => ({ ...deposit })),
    selling: receipt.selling.map((line) => ({ ...line })),
  })
  change(copy)
  return copy
}

/** Sets the discount, with its parts by bonuses and by a loyalty program; the rest is by hand. */
export function changeDiscount(
  receipt: PrecheckReceipt,
  discount: number,
  { bonus = 0, loyalty = 0 } = {},
): void {
  const within = (value: number) => roundTo(limited(value, precheckSums(receipt).sellingSum))
  receipt.discount = within(discount)
  receipt.discountPayedBonus = within(bonus)
  receipt.discountLoyalty = within(loyalty)
  receipt.discountReceipt = roundTo(
    receipt.discount - receipt.discountLoyalty - receipt.discountPayedBonus,
  )
  settle(receipt)
}

/** Writes off bonuses: they become the whole discount. */
export function changeDiscountPayedBonus(receipt: PrecheckReceipt, bonus: number): void {
  changeDiscount(receipt, bonus, { bonus })
}

/** Notes the program; its discount, if it gives one, takes the place of any other. */
export function setLoyaltyProgram(receipt: PrecheckReceipt, choice: ProgramChoice): void {
  const { program, client, coveredIds } = choice
  receipt.loyaltyProgram = program
  receipt.plan = { ...planOf(receipt), coveredIds }
  const covered = sumOf(coveredLines(receipt), (line) => line.amount)
  const percent = program ? discountPercent(program, client) : 0
  const loyalty = roundTo((covered * percent) / 100)
  changeDiscount(receipt, loyalty, { loyalty })
}

/** Puts an amount on one account or deposit; the others make up the difference. */
export function changeAccountValue(receipt: PrecheckReceipt, id: Id, value: number): void {
  const { claims, typing } = planOf(receipt)
  const isGoingOn = typing && sameValue(typing.id, id)
  const before = isGoingOn ? typing.claims : claims
  if (isGoingOn) {
    // Of 1000 the first key was 1: what that has moved goes back.
    setClaims(receipt, before)
    settle(receipt)
  }
  const account = accountWith(receipt, id)
  if (!account) return
  const sum = roundTo(Math.max(value, 0))
  const isAll = sum > 0 && sum >= mostOn(receipt, account)
  const received = givesChange(account) ? sum : 0
  claim(receipt, account, { id: account.id, sum, isAll, received })
  settle(receipt, account)
  receipt.plan = { ...planOf(receipt), typing: { id, claims: before } }
}

/** The guest pays by this account instead of all others, deposits included. */
export function payBy(receipt: PrecheckReceipt, id: Id): void {
  const account = accountWith(receipt, id)
  if (!account) return
  const { claims } = planOf(receipt)
  const all = { id: account.id, sum: 0, isAll: true, received: 0 }
  setClaims(receipt, [all, ...claims.filter((one) => !sameValue(one.id, id))])
  settle(receipt)
}

/** The most that an account may carry. */
export function mostOn(receipt: PrecheckReceipt, account: AnyAccount): number {
  const open = openSums(receipt)
  const most = sumOf(partsFor(receipt, account), (part) => open[part])
  return account.isDeposit ? Math.min(account.depositBalance, most) : most
}

/** Cash as it was handed over, while that covers what the account pays; else the payment itself. */
export function receivedOn(receipt: PrecheckReceipt, { id, value }: FinanceAccount): number {
  const claim = planOf(receipt).claims.find((one) => sameValue(one.id, id))
  return value ? Math.max(claim?.received ?? 0, value) : 0
}

/** What goes back to the guest of the cash he has handed over. */
export const changeOf = (receipt: PrecheckReceipt) =>
  sumOf(receipt.accounts, (account) => receivedOn(receipt, account) - account.value)

/** Moves what the cash lies above a multiple of ten into the discount, or takes it back. */
export function changeToRoundCash(receipt: PrecheckReceipt, isRounded: boolean): void {
  const cash = accountsSum(receipt.accounts.filter((account) => kindOf(account).isRounded))
  if (!cash) return
  const rest = roundTo(cash % 10)
  if (isRounded && rest) {
    receipt.isHasBeenRoundedTo = rest
    changeDiscount(receipt, receipt.discount + rest)
  } else if (
    !isRounded &&
    receipt.isHasBeenRoundedTo &&
    receipt.isHasBeenRoundedTo <= receipt.discount
  ) {
    changeDiscount(receipt, receipt.discount - receipt.isHasBeenRoundedTo)
    receipt.isHasBeenRoundedTo = 0
  }
}

/** Lets the money follow lines that go on the fiscal document, or no longer do. */
export function changeFiscalSelling(
  receipt: PrecheckReceipt,
  lineIds: readonly number[],
  isFiscal: boolean,
): void {
  for (const line of receipt.selling) if (lineIds.includes(line.id)) line.isFiscal = isFiscal
  if (settle(receipt)) throw new ApplicationError('Not found account')
}

const accountsOf = (receipt: PrecheckReceipt): AnyAccount[] => [
  ...receipt.accounts,
  ...receipt.depositAccounts,
]

const accountWith = (receipt: PrecheckReceipt, id: Id) =>
  accountsOf(receipt).find((one) => sameValue(one.id, id))

const limited = (value: number, most: number) => Math.min(Math.max(value, 0), Math.max(most, 0))

function planOf({ plan, accounts, depositAccounts, selling }: PrecheckReceipt): PaymentPlan {
  if (plan) return plan
  const inUse = [...depositAccounts, ...accounts].filter(({ value }) => value)
  return {
    claims: inUse.map(({ id, value }) => ({ id, sum: value, isAll: false, received: 0 })),
    coveredIds: selling.map(({ id }) => id),
  }
}

function setClaims(receipt: PrecheckReceipt, claims: readonly Claim[]): void {
  receipt.plan = { coveredIds: planOf(receipt).coveredIds, claims }
}

const givesChange = (account: AnyAccount) => !account.isDeposit && kindOf(account).givesChange

/** Gives a claim its place among the others; what was typed last is mostly served first. */
function claim(receipt: PrecheckReceipt, account: AnyAccount, own: Claim): void {
  const others = planOf(receipt)
    .claims.filter(({ id }) => !sameValue(id, own.id))
    .map((one) => beside(receipt, account, one))
  const ahead = givesChange(account) ? servedBefore(receipt, account, own.sum, others) : []
  setClaims(receipt, [...ahead, own, ...others.filter((one) => !ahead.includes(one))])
}

/** What an account is still meant to pay when another one is typed into. */
function beside(receipt: PrecheckReceipt, typed: AnyAccount, claim: Claim): Claim {
  const account = accountWith(receipt, claim.id)
  if (!account) return claim
  // Nobody has asked for more of a deposit: the rest is for the payment accounts.
  if (account.isDeposit) return { ...claim, sum: account.value, isAll: false }
  // Whoever pays a part by another account has handed over less cash than was thought, unless it was
  // more than enough before.
  const isMore = receivedOn(receipt, account) > account.value
  return typed.isDeposit || isMore ? claim : { ...claim, received: 0 }
}

/** Who pays a part by one account has the rest on another one, also when the sum changes. */
function claimRest(receipt: PrecheckReceipt, { id }: AnyAccount): void {
  setClaims(receipt, [...planOf(receipt).claims, { id, sum: 0, isAll: true, received: 0 }])
}

/**
 * Cash is often more than is due: it touches neither the deposits in use nor what was typed for a card,
 * but gives change. Where the deposits leave nothing to pay, the guest pays in cash instead; and instead
 * of the card, where that leaves nothing or the cash is just what he is asked for.
 */
function servedBefore(
  receipt: PrecheckReceipt,
  account: AnyAccount,
  cash: number,
  claims: readonly Claim[],
): Claim[] {
  function heldBy({ id, sum, isAll }: Claim): number {
    const other = accountWith(receipt, id)
    return !other || isAll || givesChange(other) ? 0 : Math.min(sum, other.value)
  }
  const held = claims.filter(heldBy)
  const deposits = held.filter(({ id }) => accountWith(receipt, id)?.isDeposit)
  const most = mostOn(receipt, account)
  const due = roundTo(most - sumOf(deposits, heldBy))
  if (due <= 0) return []
  return cash === due || sumOf(held, heldBy) >= most ? deposits : held
}

/** The parts of a receipt that are paid apart, where only one of them is fiscal. */
type Part = 'fiscal' | 'other'

/** What the lines cost after the discount. */
function openSums({ selling, fiscalPolicy }: PrecheckReceipt): Record<Part, number> {
  const isApart = ({ isFiscal }: SaleLine) => fiscalPolicy === 'SEMI' && isFiscal
  const costOf = (lines: SaleLine[]) => sumOf(lines, (line) => line.toPay)
  return {
    fiscal: costOf(selling.filter(isApart)),
    other: costOf(selling.filter((line) => !isApart(line))),
  }
}

/** The register is paid for its own lines only; a deposit outside of it may pay for all. */
function partsFor({ fiscalPolicy }: PrecheckReceipt, account: AnyAccount): Part[] {
  if (fiscalPolicy !== 'SEMI') return ['other']
  if (account.isFiscal) return ['fiscal']
  return account.isDeposit ? ['other', 'fiscal'] : ['other']
}

/**
 * Brings lines and accounts in line with the plan. What nobody has claimed goes to the next account,
 * but not to the one that is being typed into. Returns what no account could take.
 */
export function settle(receipt: PrecheckReceipt, typed?: AnyAccount): number {
  receipt.plan = planOf(receipt)
  spreadDiscount(receipt, coveredLines(receipt))
  const open = openSums(receipt)
  for (const account of accountsOf(receipt)) account.value = 0

  function serve(account: AnyAccount, most: number) {
    const room = account.isDeposit ? account.depositBalance - account.value : Infinity
    let rest = limited(most, room)
    for (const part of partsFor(receipt, account)) {
      const paid = limited(rest, open[part])
      open[part] = roundTo(open[part] - paid)
      account.value = roundTo(account.value + paid)
      rest -= paid
    }
  }

  const claimed = receipt.plan.claims.flatMap((one) => {
    const account = accountWith(receipt, one.id)
    if (account) serve(account, one.isAll ? Infinity : one.sum)
    return account && !account.isDeposit ? account : []
  })
  for (const account of [...claimed, ...byUse(receipt.accounts)]) {
    const before = account.value
    if (account !== typed) serve(account, Infinity)
    if (typed && account.value > before) claimRest(receipt, account)
  }
  return roundTo(open.fiscal + open.other)
}

/** What the guest's program gives comes off the lines that it covers. */
function coveredLines(receipt: PrecheckReceipt): SaleLine[] {
  const { coveredIds } = planOf(receipt)
  return receipt.selling.filter(({ id }) => coveredIds.includes(id))
}
