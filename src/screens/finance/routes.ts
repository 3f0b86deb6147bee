import { section, type AppRoute } from '@/core/router/routes'

export const financeRoutes: AppRoute[] = [
  ...section(
    {
      path: 'finance/budgets',
      name: 'budgets',
      meta: {
        menu: { group: 'finance', order: 3, label: ['Бюджет', 'Budget'] },
        name: 'Бюджет',
        cafePermissions: ['budget'],
      },
    },
    {
      path: 'finance/budgets/history',
      name: 'budgets-history',
      meta: { name: 'История операций', cafePermissions: ['budget'] },
    },
    {
      path: 'finance/budgets/wrightAdd/history',
      name: 'budgets-history-wrightAdd',
      meta: { name: 'История операций', cafePermissions: ['budget'] },
    },
  ),
  ...section(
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
  ),
  ...section(
    {
      path: 'shifts/list',
      name: 'shifts-list',
      meta: {
        menu: { group: 'finance', order: 1, label: ['Смены', 'Shifts'] },
        name: 'Смены',
        cafePermissions: ['finance_view'],
      },
    },
    {
      path: 'shifts/detail/:from/:to?/:shiftId',
      name: 'shift-detail',
      meta: { name: 'Детали смены', cafePermissions: ['finance_view'] },
    },
    {
      path: 'shifts/:shiftId/:from?/detail/:start?/:end?/:checkId',
      name: 'shifts-check-detail',
      meta: { name: 'Детали чека', cafePermissions: ['finance_view'] },
    },
  ),
]
