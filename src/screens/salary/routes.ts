import type { AppRoute } from '@/core/router/routes'

export const salaryRoutes: AppRoute = {
  path: 'salary',
  children: [
    { path: '', name: 'workers-salary-list' },
    { path: 'detail/:cafeId/:userId', name: 'workers-salary-detail' },
    { path: 'payment/:cafeId/:userId', name: 'workers-salary-payment' },
  ],
}
