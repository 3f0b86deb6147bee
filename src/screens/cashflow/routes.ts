/*
 * Declares the cashflow report and the pages that open from it: sales, incomes and expenses of a
 * period, one day and one receipt. The report rows point to several of these routes by name, so a
 * name changed here has to change in reportRows as well.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * The drill-downs use this object as it is, and the report page copies it to add its menu entry,
 * so one change of the permission reaches them all.
 */
const meta = { name: 'ОДДС', cafePermissions: ['finance_odds_view'] }

export const cashflowRoutes: RouteRecordRaw[] = [
  {
    path: 'odds',
    // Another day or receipt in the address is another page.
    component: () => import('@/ui/layout/SectionFrame.vue'),
    children: section(
      {
        path: '',
        name: 'odds',
        component: () => import('./ReportPage.vue'),
        meta: { ...meta, menu: { group: 'finance', order: 2, label: ['ОДДС', 'ODDS'] } },
      },
      {
        path: 'sales/period/:from/:to',
        name: 'odds-sales-period',
        component: () => import('./SalesPeriodPage.vue'),
        meta,
      },
      {
        path: 'incomes/period/:type/:from/:to',
        name: 'odds-incomes-period',
        component: () => import('./PaymentsPage.vue'),
        meta,
      },
      ...['rent', 'salary', 'other'].map((kind) => ({
        path: `expenses/period/${kind}/:type/:from/:to`,
        name: `odds-expenses-period-${kind}`,
        // The kind is a fixed part of the path and not a parameter: "rent" gives
        // expenses/period/rent/:type/:from/:to.
        component: () => import('./PaymentsPage.vue'),
        meta,
      })),
      {
        path: 'expenses/period/supply/:type/:from/:to',
        name: 'odds-expenses-period-supply',
        component: () => import('./SupplyExpensesPage.vue'),
        meta,
      },
      {
        path: 'sales/shift/:date',
        name: 'odds-sales-shift',
        component: () => import('./DaySalesPage.vue'),
        meta,
      },
      {
        path: 'income/sales/check/:checkId/:date',
        name: 'odds-sales-check',
        component: () => import('./ReceiptPage.vue'),
        meta,
      },
    ),
  },
]
