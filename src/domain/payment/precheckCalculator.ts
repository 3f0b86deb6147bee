import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import { sameValue } from '@/core/values'
import type { DiscountCondition, LoyaltyProgram } from './loyalty'
import {
  accountsSum,
  makePrecheckReceipt,
  precheckSums,
  type DepositAccount,
  type FinanceAccount,
  type PrecheckReceipt,
} from './precheck'
import type { Id, SaleLine } from '@/domain/terminal/records'

// What holds after every change: no account and no deposit is below 0 or above what it may carry;
// accounts, deposits and discount together never exceed the receipt; the lines carry the whole
// discount. They may fall short of the receipt while the cashier types; then it can't be paid.

type AnyAccount = FinanceAccount | DepositAccount

export interface ProgramChoice {
  program: LoyaltyProgram | null
  /** The paying guest's client. */
  client: { loyaltyBillSum: number } | null
  /** What the lines cost that the program covers. */
  sellingSumForProgram: number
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

/** Notes the program and applies its discount, if it gives one. */
export function setLoyaltyProgram(receipt: PrecheckReceipt, choice: ProgramChoice): void {
  receipt.loyaltyProgram = choice.program
  if (!choice.program) return changeDiscount(receipt, 0)
  const percent = discountPercent(choice.program, choice.client)
  if (!percent) return
  const loyalty = roundTo((choice.sellingSumForProgram * percent) / 100)
  changeDiscount(receipt, loyalty, { loyalty })
}

function discountPercent(program: LoyaltyProgram, client: ProgramChoice['client']): number {
  if (program.loyaltyType !== 'discount') return 0
  if (program.discountType === 'fixed') return program.discount
  if (!client) return 0
  return pickDiscountCondition(program.discountConditions, client.loyaltyBillSum)?.percent ?? 0
}

/** The step that a client has reached; of equal thresholds the later one counts. */
export function pickDiscountCondition(
  conditions: readonly DiscountCondition[],
  billSum: number,
): DiscountCondition | null {
  const reached = conditions.filter(
    ({ purschaseAt }) => purschaseAt !== null && purschaseAt <= billSum,
  )
  if (!reached.length) return null
  // A threshold of 0 gives way to any later step, and takes the place of any earlier one.
  return reached.reduce((pick, next) =>
    next.purschaseAt && pick.purschaseAt! > next.purschaseAt ? pick : next,
  )
}

/** Puts an amount on one account or deposit; the others make up the difference. */
export function changeAccountValue(receipt: PrecheckReceipt, id: Id, value: number): void {
  const account = accountsOf(receipt).find((one) => sameValue(one.id, id))
  if (!account) return
  account.value = roundTo(limited(value, mostOn(receipt, account)))
  // Guests' deposits that are in use stay when the cashier types into an account.
  const inUse = account.isDeposit ? [] : receipt.depositAccounts.filter((one) => one.value > 0)
  settle(receipt, [account, ...inUse])
}

/** The most that an account may carry. */
export function mostOn(receipt: PrecheckReceipt, account: AnyAccount): number {
  const parts = shares(receipt)
  if (!account.isDeposit) {
    return parts.find((part) => part.accounts.includes(account))?.payable ?? 0
  }
  // The register is paid for its own lines only; any other deposit may pay for the whole receipt.
  const fiscal = account.isFiscal ? parts.find((part) => part.isFiscal) : undefined
  return Math.min(account.depositBalance, fiscal?.sum ?? toPay(receipt))
}

/** Moves what the cash lies above a multiple of ten into the discount, or takes it back. */
export function changeToRoundCash(receipt: PrecheckReceipt, isRounded: boolean): void {
  const cash = accountsSum(receipt.accounts, { isElectronic: false })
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
  const parts = shares(receipt)
  if (parts.some(({ payable, accounts }) => payable > 0 && !accounts.length)) {
    throw new ApplicationError('Not found account')
  }
  // What another deposit has paid of a line that goes on the document is paid fiscally now.
  const other = isFiscal && parts.find((part) => !part.isFiscal)
  if (other) lower(other.deposits, accountsSum(other.deposits) - other.sum)
  settle(receipt)
}

const accountsOf = (receipt: PrecheckReceipt): AnyAccount[] => [
  ...receipt.accounts,
  ...receipt.depositAccounts,
]

const limited = (value: number, most: number) => Math.min(Math.max(value, 0), Math.max(most, 0))

const toPay = (receipt: PrecheckReceipt) =>
  roundTo(precheckSums(receipt).sellingSum - receipt.discount)

interface Share {
  isFiscal?: boolean
  /** What its lines cost after the discount. */
  sum: number
  accounts: FinanceAccount[]
  deposits: DepositAccount[]
  /** What is left for its accounts once the deposits have paid. */
  payable: number
}

/** The parts of a receipt that are paid apart: the fiscal and the other lines, or all together. */
function shares(receipt: PrecheckReceipt): Share[] {
  const { fiscalSumWithDiscount, nonFiscalSumWithDiscount } = precheckSums(receipt)
  const shareOf = (sum: number, isFiscal?: boolean) => {
    const isPart = (account: AnyAccount) => isFiscal === undefined || account.isFiscal === isFiscal
    const deposits = receipt.depositAccounts.filter(isPart)
    const left = roundTo(sum - accountsSum(deposits))
    return { isFiscal, sum, accounts: receipt.accounts.filter(isPart), deposits, left }
  }
  const parts =
    receipt.fiscalPolicy === 'SEMI'
      ? [shareOf(fiscalSumWithDiscount, true), shareOf(nonFiscalSumWithDiscount, false)]
      : [shareOf(toPay(receipt))]
  // A deposit that is larger than its own part pays for the other one too.
  const overpaid = sumOf(parts, ({ left }) => Math.max(-left, 0))
  return parts.map(({ left, ...part }) => ({
    ...part,
    payable: left > 0 ? Math.max(roundTo(left - overpaid), 0) : 0,
  }))
}

/** Brings accounts, deposits and lines in line with the receipt; `fixed` accounts stay. */
function settle(receipt: PrecheckReceipt, fixed: readonly AnyAccount[] = []): void {
  const isFree = (account: AnyAccount) => !fixed.includes(account)
  lower(
    receipt.depositAccounts.filter(isFree),
    accountsSum(receipt.depositAccounts) - toPay(receipt),
  )
  const fiscal = shares(receipt).find(({ isFiscal }) => isFiscal)
  if (fiscal) lower(fiscal.deposits.filter(isFree), accountsSum(fiscal.deposits) - fiscal.sum)
  for (const { accounts, deposits, payable } of shares(receipt)) {
    const missing = roundTo(payable - accountsSum(accounts))
    if (missing < 0) lower(accounts.filter(isFree), -missing)
    else raise([...accounts, ...deposits].filter(isFree), missing)
  }
  spreadDiscount(receipt)
}

function lower(accounts: readonly AnyAccount[], amount: number): void {
  for (const account of accounts) {
    const taken = limited(amount, account.value)
    account.value = roundTo(account.value - taken)
    amount = roundTo(amount - taken)
  }
}

/** The first account takes everything; a deposit only what the guest has. */
function raise(accounts: readonly AnyAccount[], amount: number): void {
  for (const account of accounts) {
    const room = account.isDeposit ? account.depositBalance - account.value : amount
    const given = limited(amount, room)
    account.value = roundTo(account.value + given)
    amount = roundTo(amount - given)
  }
}

/** The discount comes off the fiscal lines first where only a part is fiscal. */
function spreadDiscount({ selling, discount, fiscalPolicy }: PrecheckReceipt): void {
  if (fiscalPolicy !== 'SEMI') return spreadOver(selling, discount)
  const { fiscalDiscount, nonFiscalDiscount } = precheckSums({ selling, discount })
  spreadOver(
    selling.filter((line) => line.isFiscal),
    fiscalDiscount,
  )
  spreadOver(
    selling.filter((line) => !line.isFiscal),
    nonFiscalDiscount,
  )
}

/** Takes a discount off the lines, each by its share. */
export function spreadOver(lines: SaleLine[], discount: number): void {
  const total = sumOf(lines, (line) => line.amount)
  const ratio = total > 0 ? discount / total : 0
  for (const line of lines) setToPay(line, line.amount - roundTo(line.amount * ratio))

  let rest = roundTo(total - discount - sumOf(lines, (line) => line.toPay))
  for (const line of rest ? takersOfRest(lines, rest) : []) {
    const before = line.toPay
    setToPay(line, limited(before + rest, line.amount))
    rest = roundTo(rest - (line.toPay - before))
  }
}

/** Who takes what the rounding has left over: the dearest line, the others when it can't. */
function takersOfRest(lines: SaleLine[], rest: number): SaleLine[] {
  const dearest = lines.reduce((pick, line) => (line.toPay > pick.toPay ? line : pick))
  const byAmount = lines.toSorted((one, other) => other.amount - one.amount)
  return dearest.toPay > Math.abs(rest) ? [dearest, ...byAmount] : byAmount
}

function setToPay(line: SaleLine, toPay: number): void {
  line.toPay = roundTo(toPay)
  line.discount = roundTo(line.amount - line.toPay)
  line.priceWithDiscount = line.quantity ? line.toPay / line.quantity : 0
}
