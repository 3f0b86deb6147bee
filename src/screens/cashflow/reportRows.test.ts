import { expect, test } from 'vitest'
import { makeReport } from '@/domain/cashflow/records'
import { reportRows } from './reportRows'

const shown = (report: Parameters<typeof makeReport>[0]) =>
  reportRows(makeReport(report), 'balance').map(({ name, sum, to }) => [name, sum, to])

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
    ['balance', 0.2, undefined],
  ])
})

test('before the first report there is only the balance', () => {
  expect(shown({})).toEqual([['balance', 0, undefined]])
})
