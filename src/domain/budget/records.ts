import type { UserProfile } from '@/core/session/records'

/** What lies on one of the cafe's accounts. */
export interface BudgetAccount {
  id: number
  accountName: string
  accountBalance: number
}

/** What an income or an expense is booked under. */
export interface BudgetItem {
  id: number
  budget_name: string
}

export interface BudgetSummary {
  finance: BudgetAccount[]
  getBudgetName: { income: BudgetItem[]; expenses: BudgetItem[] }
  getBudgetOperations: unknown[]
  getBudgetTransaction: { data: unknown[] }
  getUserFromSalary: Partial<UserProfile>[]
}

export type PaymentType = 'inc' | 'exp'

/** All that a kind of payment means beside its texts; another one has to say it, too. */
export const paymentKinds: Record<PaymentType, { items: 'income' | 'expenses'; right: string }> = {
  exp: { items: 'expenses', right: 'budget_expenses' },
  inc: { items: 'income', right: 'budget_income' },
}

/** The expense item of salaries; it also asks who is paid. */
export const salaryItemId = 2

/** An income or an expense as its form holds it. */
export interface BudgetPayment {
  type: PaymentType
  /** Of a new item. */
  budgetName: string
  budgetNameId: number | 'new' | null
  worker: number
  /** The account that is credited or debited. */
  fromFinanceId: number
  /** Never below 0: the type tells an income from an expense. */
  amount: number | null
  comment: string
}

export function makeBudgetPayment(type: PaymentType): BudgetPayment {
  return {
    type,
    budgetName: '',
    budgetNameId: null,
    worker: 0,
    fromFinanceId: 0,
    amount: null,
    comment: '',
  }
}

export interface BudgetTransfer {
  fromFinanceId: number | null
  toFinanceId: number | null
  amount: number | null
}

/** Where something is booked: the history names its choices, and no others. */
export interface BudgetForm {
  /** The item, or the account that the money leaves. */
  from: string
  /** The account. */
  to: string
  /** The same sum typed into a form that was opened later is meant once more. */
  openedAt: number
}

/** A row of the payments' history. */
export interface BudgetOperation {
  id: number
  type: PaymentType
  /** UTC. */
  date: string
  /** The budget item. */
  from: string
  /** The account. */
  where: string
  /** Below 0 for an expense. */
  amount: number
  who: string
  /** Whose salary it was; not every server tells. */
  worker?: string
  comment: string | null
  isDeleted: boolean
}

/** A row of the transfers' history; it has no id. */
export interface BudgetTransferRecord {
  date: string
  from: string
  to: string
  amount: number
  who: string
}
