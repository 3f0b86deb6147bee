/*
 * Checks how a cashflow report becomes table rows with their target pages, and how its balance is
 * rounded.
 */
import { expect, test } from 'vitest'
import { makeReport } from '@/domain/cashflow/records'
import { balanceOf, reportRows } from './reportRows'

/**
 * Keeps only name, sum and target page of a row, so its kind and code aren't compared.
 */
const shown = (report: Parameters<typeof makeReport>[0]) =>
  reportRows(makeReport(report)).map(({ name, sum, to }) => [name, sum, to])

test('totals stand above their categories, and each category knows its page', () => {
  const category = (...codes: string[]) => codes.map((code) => ({ name: code, sum: 1, code }))
  expect(
    shown({
      income: { name: 'in', sum: 0.3, category: category('sales', 'item-7') },
      expenses: {
        name: 'out',
        sum: 0.1,
        category: [...category('rent', 'salary', 'supply', 'item-5'), { name: '', sum: 9 }],
      },
    }),
  ).toEqual([
    ['in', 0.3, undefined],
    ['sales', 1, 'odds-sales-period'],
    ['item-7', 1, 'odds-incomes-period'],
    ['out', 0.1, undefined],
    ['rent', 1, 'odds-expenses-period-rent'],
    ['salary', 1, 'odds-expenses-period-salary'],
    ['supply', 1, 'odds-expenses-period-supply'],
    ['item-5', 1, 'odds-expenses-period-other'],
  ])
})

test('before the first report there is only a balance of nothing', () => {
  // Rows without a name are dropped, totals included, so a report made of nothing has no rows at
  // all.
  expect(shown({})).toEqual([])
  expect(balanceOf(makeReport({}))).toBe(0)
  const [income, expenses] = [0.3, 0.1].map((sum) => ({ name: '', sum, category: [] }))
  // Plain subtraction gives 0.19999999999999998 here, so the exact 0.2 depends on the rounding in
  // balanceOf.
  expect(balanceOf({ income: income!, expenses: expenses! })).toBe(0.2)
})
