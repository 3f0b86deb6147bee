import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import { newUuid } from '@/core/uuid'
import { sameValue } from '@/core/values'
import { PriceType } from '@/domain/menu/priceList'
import type { LoyaltyProgram } from './loyalty'
import type { Id, Receipt, SaleLine, TerminalCustomer } from '@/domain/terminal/records'

/** Whether everything on a receipt goes on the fiscal document, nothing, or a part. */
export type FiscalPolicy = 'ALL' | 'OFF' | 'SEMI'

/** A flag as the server sends it. */
type Flag = boolean | number | string | null

const isSet = (flag: Flag | undefined) => Number(flag) === 1

type AccountType = 'electronical' | 'cash'

/** All that a kind of account means to a payment; another one has to say it, too. */
const accountKinds = {
  electronical: { givesChange: false, isRounded: false, onRegister: 'electronically' },
  cash: { givesChange: true, isRounded: true, onRegister: 'cash' },
} satisfies Record<AccountType, object>

/** Cards are known by their flag alone: the type stays what the account was made with. */
export function kindOf({ isElectronic, type }: { isElectronic: boolean; type?: AccountType }) {
  if (isElectronic) return accountKinds.electronical
  return (type !== 'electronical' && type && accountKinds[type]) || accountKinds.cash
}

/** A money account as the terminal's picture holds it. */
export interface FinanceAccountAnswer {
  id?: Id
  accountName: string
  posName: string
  showInPos: Flag
  currencyCode: string
  accountBalance: number
  value?: number
  type: AccountType
  isFiscal: Flag
  isElectronic: Flag
  legalEntityId: number
  useInDeposit?: Flag
}

/** An account that a receipt can be paid to. */
export interface FinanceAccount {
  id: Id
  accountName: string
  posName: string
  showInPos: boolean
  currencyCode: string
  accountBalance: number
  /** What the payment puts on it. */
  value: number
  type: AccountType
  isFiscal: boolean
  isElectronic: boolean
  legalEntityId: number
  isDeposit: false
  useInDeposit: Flag
}

export function makeFinanceAccount(source: FinanceAccountAnswer): FinanceAccount {
  return {
    id: source.id || newUuid(),
    accountName: source.accountName,
    posName: source.posName,
    showInPos: isSet(source.showInPos),
    currencyCode: source.currencyCode,
    accountBalance: source.accountBalance,
    value: source.value || 0,
    type: source.type,
    isFiscal: isSet(source.isFiscal),
    isElectronic: isSet(source.isElectronic),
    legalEntityId: source.legalEntityId,
    isDeposit: false,
    useInDeposit: source.useInDeposit || false,
  }
}

/** What a guest has left on an account, offered as a way to pay. */
export interface DepositAccount {
  id: Id
  clientId: number
  value: number
  isFiscal: boolean
  isElectronic: boolean
  isDeposit: true
  /** The account that holds it. */
  financeId: number
  depositBalance: number
  accountName: string
}

/** What an account is meant to pay. */
export interface Claim {
  id: Id
  sum: number
  /** All that is left, however much that becomes. */
  isAll: boolean
  /** Cash as the guest has handed it over. */
  received: number
}

/** How a payment has been put together, so that it holds when the sum changes. */
export interface PaymentPlan {
  /** Served one after the other. */
  claims: readonly Claim[]
  /** The account that is typed into, and the claims before its first key. */
  typing?: { id: Id; claims: readonly Claim[] }
  /** The lines that the loyalty program covers. */
  coveredIds: readonly number[]
}

/** A receipt prepared for payment; but for its plan it goes to the server as it stands. */
export interface PrecheckReceipt {
  receiptId: Id
  receipt: Receipt
  legalEntityId: number
  customers: TerminalCustomer[]
  /** The guest who pays. */
  customerToPrecheck: TerminalCustomer | null
  discount: number
  discountComment: string
  /** What rounding the cash has moved into the discount. */
  isHasBeenRoundedTo: number
  /** The parts of the discount: by bonuses, by the loyalty program, by hand. */
  discountPayedBonus: number
  discountLoyalty: number
  discountReceipt: number
  accounts: FinanceAccount[]
  depositAccounts: DepositAccount[]
  loyaltyProgram: LoyaltyProgram | null
  selling: SaleLine[]
  fiscalPolicy: FiscalPolicy
  /** Without one, what lies on the accounts is meant to. */
  plan?: PaymentPlan
}

type Required = 'receiptId' | 'receipt' | 'legalEntityId' | 'customers' | 'accounts' | 'selling'

/** Built from another one, it is a copy whose accounts can be changed apart from the first. */
export function makePrecheckReceipt(
  source: Partial<PrecheckReceipt> & Pick<PrecheckReceipt, Required>,
): PrecheckReceipt {
  return {
    receiptId: source.receiptId,
    receipt: source.receipt,
    legalEntityId: source.legalEntityId,
    customers: source.customers,
    customerToPrecheck: source.customerToPrecheck ?? null,
    discount: source.discount ?? 0,
    discountComment: source.discountComment ?? '',
    isHasBeenRoundedTo: source.isHasBeenRoundedTo ?? 0,
    discountPayedBonus: source.discountPayedBonus ?? 0,
    discountLoyalty: source.discountLoyalty ?? 0,
    discountReceipt: source.discountReceipt ?? 0,
    accounts: source.accounts.map(makeFinanceAccount),
    depositAccounts: source.depositAccounts ?? [],
    loyaltyProgram: source.loyaltyProgram ?? null,
    selling: source.selling,
    fiscalPolicy: source.fiscalPolicy ?? 'OFF',
    plan: source.plan,
  }
}

/** What a receipt costs, before and after its discount. */
export function precheckSums({ selling, discount }: Pick<PrecheckReceipt, 'selling' | 'discount'>) {
  const sellingSum = sumOf(selling, (line) => line.amount)
  return { sellingSum, toPay: roundTo(sellingSum - discount) }
}

/** What one piece of a line costs. The price of what is sold by time is only its tariff. */
export function piecePrice({ priceTypeId, price, amount, quantity }: SaleLine): number {
  return priceTypeId === PriceType.fixed ? price : roundTo(amount / (quantity || 1))
}

/** What the accounts, or the deposits, carry together; `only` says of which kind. */
export function accountsSum(
  accounts: readonly (FinanceAccount | DepositAccount)[],
  only: { isFiscal?: boolean } = {},
): number {
  const counted = accounts.filter(
    ({ isFiscal }) => only.isFiscal === undefined || isSet(isFiscal) === only.isFiscal,
  )
  return sumOf(counted, (account) => account.value)
}

/** What the guests' deposits pay of a receipt, and what the guests are still asked for. */
export function dueSums(
  receipt: Pick<PrecheckReceipt, 'selling' | 'discount' | 'depositAccounts'>,
) {
  const fromDeposits = accountsSum(receipt.depositAccounts)
  return { fromDeposits, due: roundTo(precheckSums(receipt).toPay - fromDeposits) }
}

/** Cards before cash: what nobody has decided on is mostly paid so. */
export const byUse = (accounts: readonly FinanceAccount[]) =>
  accounts.toSorted((one, other) => Number(other.isElectronic) - Number(one.isElectronic))

/** The account that takes the payment until the cashier chooses another one. */
export function getDefaultAccount(
  receipt: Pick<PrecheckReceipt, 'receiptId' | 'accounts' | 'fiscalPolicy'>,
): FinanceAccount {
  const candidates = receipt.accounts.filter(
    (account) => receipt.fiscalPolicy !== 'SEMI' || account.isFiscal,
  )
  const [account] = byUse(candidates)
  if (!account) throw new ApplicationError('notFoundAccountsToPrecheck', receipt.receiptId)
  return account
}

/** Whose receipts are to be paid. */
export interface PrecheckOwner {
  tileId?: Id | null
  customerUid?: string | null
}

interface FloorData {
  receipts: readonly Receipt[]
  customers: readonly TerminalCustomer[]
  selling: readonly SaleLine[]
  finance: readonly FinanceAccountAnswer[]
}

/** The owner's receipts that are in payment, each with its guests, lines and ways to pay. */
export function preparePrecheck(floor: FloorData, owner: PrecheckOwner): PrecheckReceipt[] {
  return floor.receipts
    .filter((receipt) => receipt.readyToPay && belongsTo(receipt, owner))
    .map((receipt) => prepareReceipt(floor, receipt))
}

function belongsTo(receipt: Receipt, { tileId, customerUid }: PrecheckOwner): boolean {
  if (tileId) return sameValue(receipt.tileId, tileId)
  return Boolean(customerUid) && receipt.customerUid.includes(customerUid!)
}

function prepareReceipt(floor: FloorData, receipt: Receipt): PrecheckReceipt {
  const customers = floor.customers.filter((customer) =>
    customer.receiptId.some((id) => sameValue(id, receipt.id)),
  )
  const accounts = floor.finance
    .map(makeFinanceAccount)
    .filter(
      (account) => account.showInPos && sameValue(account.legalEntityId, receipt.legalEntityId),
    )
  const fiscalPolicy = policyOf(accounts)
  return makePrecheckReceipt({
    receipt,
    receiptId: receipt.id,
    legalEntityId: receipt.legalEntityId,
    // Copies: a discount that is given up with the payment must not stay on the floor's lines.
    selling: floor.selling
      .filter((line) => sameValue(line.receiptId, receipt.id))
      .map((line) => ({ ...line, isFiscal: fiscalPolicy !== 'OFF' })),
    customers,
    accounts,
    depositAccounts: customers.flatMap((customer) => depositsOf(customer, accounts)),
    fiscalPolicy,
  })
}

function policyOf(accounts: readonly FinanceAccount[]): FiscalPolicy {
  if (accounts.every((account) => account.isFiscal)) return 'ALL'
  return accounts.some((account) => account.isFiscal) ? 'SEMI' : 'OFF'
}

/**
 * The receipt's guests who have something on deposits. `closed` are those that can't pay it: their
 * account isn't shown at the till any more, or belongs to another legal entity.
 */
export function depositors({ customers, accounts, depositAccounts }: PrecheckReceipt) {
  return customers
    .map((customer) => ({
      customer,
      deposits: depositAccounts.filter(({ clientId }) => sameValue(clientId, customer.clientId)),
      closed: (customer.client?.deposit ?? []).filter(
        ({ financeId, depositBalance }) =>
          depositBalance > 0 && !accounts.some(({ id }) => sameValue(id, financeId)),
      ),
    }))
    .filter(({ deposits, closed }) => deposits.length || closed.length)
}

function depositsOf({ client }: TerminalCustomer, accounts: FinanceAccount[]): DepositAccount[] {
  return (client?.deposit ?? []).flatMap((deposit) => {
    const account = accounts.find((one) => sameValue(one.id, deposit.financeId))
    if (!client || !account) return []
    const { isFiscal, isElectronic } = account
    return {
      id: newUuid(),
      clientId: client.id,
      value: 0,
      isFiscal,
      isElectronic,
      isDeposit: true as const,
      ...deposit,
    }
  })
}
