import type { AppRoute } from '@/core/router/routes'

/** The employee's own cabinet. */
export const profileRoutes: AppRoute = {
  path: '/worker',
  children: [
    { path: 'profile', name: 'worker-profile', meta: { name: 'Профиль', title: 'Профиль.' } },
    { path: 'salary/list', name: 'worker-salary-list', meta: { title: 'Зарплата.' } },
    { path: 'salary/detail/:cafeId', name: 'worker-salary-detail' },
  ],
}
