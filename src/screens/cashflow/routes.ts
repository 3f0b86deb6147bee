import { section } from '@/core/router/routes'

export const cashflowRoutes = section(
  {
    path: 'odds',
    name: 'odds',
    component: () => import('./ReportPage.vue'),
    meta: {
      menu: { group: 'finance', order: 2, label: ['ОДДС', 'ODDS'] },
      name: 'ОДДС',
      cafePermissions: ['finance_odds_view'],
    },
  },
  {
    path: 'odds/sales/period/:from/:to',
    name: 'odds-sales-period',
    component: () => import('./SalesPeriodPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/incomes/period/:type/:from/:to',
    name: 'odds-incomes-period',
    component: () => import('./PaymentsPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/rent/:type/:from/:to',
    name: 'odds-expenses-period-rent',
    component: () => import('./PaymentsPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/salary/:type/:from/:to',
    name: 'odds-expenses-period-salary',
    component: () => import('./PaymentsPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/other/:type/:from/:to',
    name: 'odds-expenses-period-other',
    component: () => import('./PaymentsPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/expenses/period/supply/:type/:from/:to',
    name: 'odds-expenses-period-supply',
    component: () => import('./SupplyExpensesPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/sales/shift/:date',
    name: 'odds-sales-shift',
    component: () => import('./DaySalesPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
  {
    path: 'odds/income/sales/check/:checkId/:date',
    name: 'odds-sales-check',
    component: () => import('./ReceiptPage.vue'),
    meta: { name: 'ОДДС', cafePermissions: ['finance_odds_view'] },
  },
)
