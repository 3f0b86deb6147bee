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
