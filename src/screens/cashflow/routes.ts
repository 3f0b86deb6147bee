import { section } from '@/core/router/routes'

export const cashflowRoutes = section(
  {
    path: 'odds',
    name: 'odds',
    meta: {
      menu: { group: 'finance', order: 2, label: ['ОДДС', 'ODDS'] },
      name: 'ОДДС',
      cafePermissions: ['finance_odds_view'],
    },
  },
  {
    path: 'odds/sales/period/:from/:to',
    name: 'odds-sales-period',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/incomes/period/:type/:from/:to',
    name: 'odds-incomes-period',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/rent/:type/:from/:to',
    name: 'odds-expenses-period-rent',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/salary/:type/:from/:to',
    name: 'odds-expenses-period-salary',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/other/:type/:from/:to',
    name: 'odds-expenses-period-other',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/supply/:type/:from/:to',
    name: 'odds-expenses-period-supply',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/sales/shift/:date',
    name: 'odds-sales-shift',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/income/sales/check/:checkId/:date',
    name: 'odds-sales-check',
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
)
