import { bookMoney, sumOf } from './areas/floor/money.ts'
import { payOf } from './areas/floor/wages.ts'
import { money } from './rules.ts'
import { countFrom, db, nextId, type Id, type WorkerShift } from './state.ts'

/** What somebody has entered; what shifts have earned is worked out from them. */
export interface SalaryOperation {
  id: Id
  cafeId: Id
  userId: Id
  type: 'payment' | 'reward' | 'penalty'
  /** Below 0 when it lowers what the person is owed. */
  amount: number
  accountId: Id | null
  comment: string
  createdBy: Id
}

declare module './state.ts' {
  interface State {
    salaryOperations?: (SalaryOperation & { at: number })[]
  }
}

export interface SalaryEntry {
  id: Id
  type: SalaryOperation['type'] | 'income'
  amount: number
  accountId: Id | null
  comment: string | null
  createdBy: Id
  at: number
}

/** What the demonstration has paid out comes with the budget's payments. */
export const salaryOperations = () => (db().salaryOperations ??= [])

export function bookSalary(given: Omit<SalaryOperation, 'id'>, at: number): void {
  // Income is known by its shift's id; the others are counted far behind.
  countFrom('salaryOperations', 100_000)
  const operation = { ...given, id: nextId('salaryOperations'), at }
  salaryOperations().push(operation)
  const { cafeId, accountId, amount, id: sourceId, createdBy: userId } = operation
  if (accountId) bookMoney({ cafeId, accountId, amount, kind: 'salary', sourceId, userId }, at)
}

/** An open shift has earned nothing yet: its pay is booked when it closes. */
export function bookedPay(worked: WorkerShift) {
  return worked.closedAt === null ? { salaryAmount: 0, salaryAmountReward: 0 } : payOf(worked)
}

export function workedShiftsOf(cafeId: Id, userId: Id): WorkerShift[] {
  return db().workerShifts.filter(
    (one) => one.cafeId === cafeId && one.userId === userId && one.openedAt !== null,
  )
}

/** What a shift has earned, booked when it closed, and what its sales have brought since. */
function incomesOf(worked: WorkerShift): SalaryEntry[] {
  const { id, userId: createdBy, closedAt, latePay = [] } = worked
  if (closedAt === null) return []
  const { salaryAmount, salaryAmountReward } = bookedPay(worked)
  const later = sumOf(latePay.map((one) => one.amount))
  const atClosing = { id, at: closedAt, amount: money(salaryAmount + salaryAmountReward - later) }
  const income = { type: 'income', accountId: null, comment: null, createdBy } as const
  return [atClosing, ...latePay]
    .filter(({ amount }) => amount)
    .map((one) => ({ ...income, ...one }))
}

/** All that has changed what a cafe owes to a person, oldest first. */
export function entriesOf(cafeId: Id, userId: Id, until = Infinity): SalaryEntry[] {
  const earned = workedShiftsOf(cafeId, userId).flatMap(incomesOf)
  const entered = salaryOperations().filter((one) => one.cafeId === cafeId && one.userId === userId)
  return [...earned, ...entered]
    .filter(({ at }) => at <= until)
    .sort((a, b) => a.at - b.at || a.id - b.id)
}
