/*
 * Books the money that a cafe enters by hand: income, expenses, salaries and transfers between
 * accounts. A booking stores its own record first and then passes signed amounts on, either
 * straight to the account movements or, when a worker is paid, through the salary operations;
 * deleting a payment takes the same path back. The lists live in the shared state and are filled
 * with a month of examples at the first read. While filling, lasting changes are taken off the
 * openings, so that the accounts end where they were set up.
 */
import { accountsOf } from './accounts.ts'
import { bookMoney, sumOf } from './areas/floor/money.ts'
import { budgetItems as commonItems } from './data/lookups.ts'
import { day, hour } from './data/moments.ts'
import { money } from './rules.ts'
import { bookSalary, entriesOf, salaryOperations } from './salaries.ts'
import { countFrom, db, nextId, now, type Id } from './state.ts'

/** The expense item of salaries: it is the same in every cafe. */
export const salaryItem = 2

export type PaymentType = 'inc' | 'exp'

/** All that a kind of payment means; another one has to say it, too. */
export const paymentKinds: Record<
  PaymentType,
  { sign: 1 | -1; side: 'income' | 'expenses'; right: string }
> = {
  inc: { sign: 1, side: 'income', right: 'budget_income' },
  exp: { sign: -1, side: 'expenses', right: 'budget_expenses' },
}

/**
 * Object.hasOwn looks at the table's own keys only, so 'toString' or 'constructor' from a request
 * is no payment type, as it would be with the in operator.
 */
export const isPaymentType = (value: unknown): value is PaymentType =>
  typeof value === 'string' && Object.hasOwn(paymentKinds, value)

/** Money that somebody has booked by hand against a budget item, salaries included. */
export interface BudgetPayment {
  id: Id
  cafeId: Id
  type: PaymentType
  itemId: Id
  /** Who is paid his salary with it. It then counts as a salary operation, not a second time here. */
  workerId: Id | null
  accountId: Id
  /** Above 0, whatever its type. */
  amount: number
  comment: string
  at: number
  createdBy: Id
  /** The money is back on its account. */
  isDeleted: boolean
}

/**
 * The amount is positive and has no direction of its own: bookTransfer takes it from one account
 * and adds it to the other.
 */
export interface BudgetTransfer {
  id: Id
  cafeId: Id
  fromAccountId: Id
  toAccountId: Id
  amount: number
  at: number
  createdBy: Id
}

interface BudgetItem {
  id: Id
  cafeId: Id
  type: PaymentType
  name: string
}

/**
 * Both lists are optional because their absence is the sign that the examples still have to be
 * filled in.
 */
declare module './state.ts' {
  interface State {
    budgetPayments?: BudgetPayment[]
    budgetTransfers?: BudgetTransfer[]
    /** What cafes have added to the items that all have. */
    ownBudgetItems?: BudgetItem[]
  }
}

/**
 * The link from a salary operation back to its payment. deletePayment finds the operation by it,
 * and operations that did not come from a payment lack it.
 */
declare module './salaries.ts' {
  interface SalaryOperation {
    budgetPaymentId?: Id
  }
}

/**
 * Ids follow the order in which fillAccounts adds the first cafe's accounts. The 5 among the
 * payers is the last of them, which belongs to the second legal entity.
 */
const [cash, bank, safe] = [1, 2, 3]

/**
 * Amounts are positive, as in BudgetPayment; the type gives the sign. Older rows come first, so
 * ids rise with time.
 */
const paid: [
  daysAgo: number,
  type: PaymentType,
  itemId: Id,
  accountId: Id,
  amount: number,
  isDeleted?: boolean,
][] = [
  [28, 'inc', 7, bank, 50_000],
  [25, 'exp', 4, bank, 60_000],
  [18, 'exp', 5, bank, 9400],
  [12, 'exp', 6, bank, 8000],
  [11, 'exp', 6, bank, 3000, true],
  [5, 'exp', 8, cash, 1250],
]

const moved: [daysAgo: number, amount: number][] = [
  [24, 25_000],
  [17, 30_000],
  [10, 30_000],
  [3, 30_000],
]

/** Who is paid from which account, on these days ago. */
const payers: [accountId: Id, userIds: Id[]][] = [
  [safe, [2, 4, 5]],
  [bank, [3, 6]],
  [5, [7, 8]],
]
/**
 * The older day comes first: its payments are booked before the sums for the later day are taken.
 */
const payDays = [16, 2]

/** Accounts are given as they stand after the demonstration's past. */
function startBefore(accountId: Id, change: number): void {
  // Example: an opening of 62703 and a later income of 50000 give an opening of 12703, and the
  // booked movement leads back to 62703.
  const account = accountsOf(1).find(({ id }) => id === accountId)
  if (account) account.opening = money(account.opening - change)
}

function fillDemonstration(): void {
  // Both lists must exist before the first booking. bookPayment and bookTransfer read them through
  // budgetPayments and budgetTransfers, which would otherwise call this function again without
  // end.
  db().budgetPayments = []
  db().budgetTransfers = []
  const common = { cafeId: 1, createdBy: 3 }
  for (const [daysAgo, type, itemId, accountId, amount, isDeleted = false] of paid) {
    const payment = { type, itemId, accountId, amount, workerId: null, comment: '' }
    const booked = bookPayment({ ...common, ...payment }, db().shiftStart - daysAgo * day)
    // Deleting removes the movement again, so a deleted payment changes no balance and the opening
    // stays as it is.
    if (isDeleted) deletePayment(booked)
    else startBefore(accountId, signedAmount(booked))
  }
  paySalaries()
  for (const [daysAgo, amount] of moved) {
    const transfer = { fromAccountId: cash, toAccountId: safe, amount }
    bookTransfer({ ...common, ...transfer }, db().shiftStart - daysAgo * day)
    // The signs mirror the transfer: for 25000 the cash opening rises by 25000 and that of the
    // safe falls by as much.
    startBefore(cash, -amount)
    startBefore(safe, amount)
  }
}

/** Everybody gets what he is owed, cut to whole thousands. */
function paySalaries(): void {
  for (const daysAgo of payDays) {
    const at = db().shiftStart - daysAgo * day + 12 * hour
    for (const [accountId, userIds] of payers) {
      for (const workerId of userIds) {
        const owed = sumOf(entriesOf(1, workerId, at).map((entry) => entry.amount))
        // 12750 owed pays 12000 and leaves 750 owing. From 0 to 999 the result is 0, and the
        // worker is skipped, because a payment has to be above 0.
        const amount = Math.floor(owed / 1000) * 1000
        if (!amount) continue
        const payment = { cafeId: 1, createdBy: 3, workerId, accountId, amount, comment: '' }
        bookPayment({ ...payment, type: 'exp', itemId: salaryItem }, at)
        startBefore(accountId, -amount)
      }
    }
  }
}

export function budgetPayments(): BudgetPayment[] {
  if (!db().budgetPayments) fillDemonstration()
  return db().budgetPayments!
}

export function budgetTransfers(): BudgetTransfer[] {
  if (!db().budgetTransfers) fillDemonstration()
  return db().budgetTransfers!
}

export function budgetItems(cafeId: Id) {
  const own = (db().ownBudgetItems ?? []).filter((item) => item.cafeId === cafeId)
  const on = (side: 'income' | 'expenses') =>
    [...commonItems, ...own]
      .filter(({ type }) => paymentKinds[type].side === side)
      .map(({ id, name }) => ({ id, name }))
  return { income: on('income'), expenses: on('expenses') }
}

export function addBudgetItem(cafeId: Id, type: PaymentType, name: string): Id {
  // Own items share one range of ids with the common ones, so the counter is moved past those
  // before an id is taken.
  countFrom('budgetItems', commonItems.length)
  const item = { id: nextId('budgetItems'), cafeId, type, name }
  ;(db().ownBudgetItems ??= []).push(item)
  return item.id
}

/**
 * An expense of 1250 becomes -1250. Records keep the positive amount, and only what goes on to
 * accounts and salaries carries the sign.
 */
export const signedAmount = ({ type, amount }: BudgetPayment) => paymentKinds[type].sign * amount

export function bookPayment(
  given: Omit<BudgetPayment, 'id' | 'at' | 'isDeleted'>,
  at = now(),
): BudgetPayment {
  const payment = { ...given, id: nextId('budgetPayments'), at, isDeleted: false }
  budgetPayments().push(payment)
  const { id, cafeId, accountId, workerId, comment, createdBy } = payment
  const amount = signedAmount(payment)
  // A salary names the worker as its user, while a plain movement names whoever booked it. Only
  // one branch runs, so the money is not counted twice.
  if (workerId) {
    const salary = { type: 'payment', userId: workerId, budgetPaymentId: id } as const
    bookSalary({ cafeId, accountId, amount, comment, createdBy, ...salary }, at)
  } else {
    const movement = { kind: 'payment', sourceId: id, userId: createdBy } as const
    bookMoney({ cafeId, accountId, amount, ...movement }, at)
  }
  return payment
}

/** The money goes back, and a salary is owed again. */
export function deletePayment(payment: BudgetPayment): void {
  // The record stays in the list, marked as deleted; only its effects on accounts and salaries are
  // removed.
  payment.isDeleted = true
  // Has to be looked up before the operations are filtered below, since its id leads to the
  // movement.
  const salary = salaryOperations().find((one) => one.budgetPaymentId === payment.id)
  const [kind, sourceId] = salary ? ['salary', salary.id] : ['payment', payment.id]
  // Kind and id are compared together, because payments, transfers and salaries count their ids
  // separately and can share a number.
  db().movements = db().movements.filter(
    (movement) => movement.kind !== kind || movement.sourceId !== sourceId,
  )
  // Without a salary nothing equals undefined, so all operations stay.
  db().salaryOperations = salaryOperations().filter((one) => one !== salary)
}

export function bookTransfer(given: Omit<BudgetTransfer, 'id' | 'at'>, at = now()): void {
  const transfer = { ...given, id: nextId('budgetTransfers'), at }
  budgetTransfers().push(transfer)
  const { id: sourceId, cafeId, fromAccountId, toAccountId, amount, createdBy: userId } = transfer
  const common = { cafeId, kind: 'transfer', sourceId, userId } as const
  // Two movements share one source id and add up to 0, so the cafe's total stays the same.
  bookMoney({ ...common, accountId: fromAccountId, amount: -amount }, at)
  bookMoney({ ...common, accountId: toAccountId, amount }, at)
}
