import { accountsOf } from './accounts.ts'
import { bookMoney, sumOf } from './areas/floor/money.ts'
import { payOf } from './areas/floor/wages.ts'
import { day, hour } from './data/moments.ts'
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

/** Who is paid from which account of the first cafe, on these days ago. */
const payers: [accountId: Id, userIds: Id[]][] = [
  [3, [2, 4, 5]],
  [2, [3, 6]],
  [5, [7, 8]],
]
const payDays = [16, 2]

function fillDemonstration(): void {
  // Income is known by its shift's id; the others are counted far behind.
  countFrom('salaryOperations', 100_000)
  db().salaryOperations = []
  for (const daysAgo of payDays) {
    const at = db().shiftStart - daysAgo * day + 12 * hour
    for (const [accountId, userIds] of payers) {
      for (const userId of userIds) {
        const owed = sumOf(entriesOf(1, userId, at).map((entry) => entry.amount))
        const amount = -Math.floor(owed / 1000) * 1000
        if (!amount) continue
        // The accounts are given as they stand after it.
        const account = accountsOf(1).find(({ id }) => id === accountId)
        if (account) account.opening = money(account.opening - amount)
        const payment = { cafeId: 1, userId, type: 'payment', amount, accountId } as const
        bookSalary({ ...payment, comment: '', createdBy: 3 }, at)
      }
    }
  }
}

export function salaryOperations() {
  if (!db().salaryOperations) fillDemonstration()
  return db().salaryOperations!
}

export function bookSalary(given: Omit<SalaryOperation, 'id'>, at: number): void {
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

/** All that has changed what a cafe owes to a person, oldest first. */
export function entriesOf(cafeId: Id, userId: Id, until = Infinity): SalaryEntry[] {
  const earned = workedShiftsOf(cafeId, userId).flatMap((worked): SalaryEntry[] => {
    const { salaryAmount, salaryAmountReward } = bookedPay(worked)
    const amount = money(salaryAmount + salaryAmountReward)
    if (!amount || worked.closedAt === null) return []
    const { id, closedAt: at } = worked
    return [{ id, type: 'income', amount, accountId: null, comment: null, createdBy: userId, at }]
  })
  const entered = salaryOperations().filter((one) => one.cafeId === cafeId && one.userId === userId)
  return [...earned, ...entered]
    .filter(({ at }) => at <= until)
    .sort((a, b) => a.at - b.at || a.id - b.id)
}
