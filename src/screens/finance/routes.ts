/*
 * Declares the budget pages and the shift pages, both inside the same common section frame. The
 * budget and the list of shifts have menu entries; the histories and details have none. The two
 * budget histories name a further permission beside "budget".
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

export const financeRoutes: RouteRecordRaw[] = [
  {
    path: 'finance',
    component: () => import('@/ui/layout/SectionFrame.vue'),
    children: section(
      {
        path: 'budgets',
        name: 'budgets',
        component: () => import('./BudgetPage.vue'),
        meta: {
          menu: { group: 'finance', order: 3, label: ['Бюджет', 'Budget'] },
          name: 'Бюджет',
          cafePermissions: ['budget'],
        },
      },
      {
        path: 'budgets/history',
        name: 'budgets-history',
        component: () => import('./TransferHistoryPage.vue'),
        meta: { name: 'История операций', cafePermissions: ['budget', 'budget_transfer_history'] },
      },
      {
        path: 'budgets/wrightAdd/history',
        name: 'budgets-history-wrightAdd',
        component: () => import('./PaymentHistoryPage.vue'),
        meta: { name: 'История операций', cafePermissions: ['budget', 'budget_exp_inc_history'] },
      },
    ),
  },
  {
    path: 'shifts',
    component: () => import('@/ui/layout/SectionFrame.vue'),
    children: section(
      {
        path: 'list',
        name: 'shifts-list',
        component: () => import('./shifts/ShiftsListPage.vue'),
        meta: {
          menu: { group: 'finance', order: 1, label: ['Смены', 'Shifts'] },
          name: 'Смены',
          cafePermissions: ['finance_view'],
        },
      },
      {
        path: 'detail/:from/:to?/:shiftId',
        name: 'shift-detail',
        // The middle part may be left out: detail/a/7 gives from "a" and shiftId 7, while
        // detail/a/b/7 fills "to" with "b" as well.
        component: () => import('./shifts/ShiftDetailPage.vue'),
        meta: { name: 'Детали смены', cafePermissions: ['finance_view'] },
      },
      {
        path: ':shiftId/:from?/detail/:start?/:end?/:checkId',
        name: 'shifts-check-detail',
        // Only the two ids are required: 7/detail/15 is check 15 of shift 7. A single extra part
        // after "detail" is read as start, so an end can't be given without one.
        component: () => import('./shifts/ShiftCheckDetailPage.vue'),
        meta: { name: 'Детали чека', cafePermissions: ['finance_view'] },
      },
    ),
  },
]
