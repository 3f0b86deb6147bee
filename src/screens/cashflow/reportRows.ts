import { roundTo } from '@/core/format/money'
import type { CashflowCategory, CashflowReport } from '@/domain/cashflow/records'

export interface ReportRow extends CashflowCategory {
  kind: 'total' | 'category'
  /** The page that shows what lies behind the sum. */
  to?: string
}

const expensePages: Record<string, string> = {
  rent: 'odds-expenses-period-rent',
  salary: 'odds-expenses-period-salary',
  supply: 'odds-expenses-period-supply',
}

const pageOf = {
  income: (code: string) => (code === 'sales' ? 'odds-sales-period' : 'odds-incomes-period'),
  expenses: (code: string) => expensePages[code] ?? 'odds-expenses-period-other',
}

/** What is left of the income. */
export const balanceOf = ({ income, expenses }: CashflowReport) =>
  roundTo(Number(income.sum) - Number(expenses.sum))

/** Each side's total with its categories; what has no name isn't shown. */
export function reportRows(report: CashflowReport): ReportRow[] {
  const sideRows = (side: 'income' | 'expenses'): ReportRow[] => {
    const { name, sum, category } = report[side]
    return [
      { name, sum, kind: 'total' },
      ...category.map((row) => ({
        ...row,
        kind: 'category' as const,
        to: row.code ? pageOf[side](row.code) : undefined,
      })),
    ]
  }
  return [...sideRows('income'), ...sideRows('expenses')].filter(({ name }) => name)
}
