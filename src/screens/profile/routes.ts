/*
 * Describes the "/worker" branch: `WorkerLayout` frames the profile and the employee's salary
 * pages, and each component is loaded on first visit. Child paths are relative, so the profile
 * opens at "/worker/profile" and a salary detail at "/worker/salary/detail/" plus the `cafeId`.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/** The employee's own cabinet. */
export const profileRoutes: RouteRecordRaw = {
  path: '/worker',
  component: () => import('./WorkerLayout.vue'),
  children: [
    {
      path: 'profile',
      name: 'worker-profile',
      component: () => import('./WorkerProfilePage.vue'),
      meta: { name: 'Профиль', title: 'Профиль.' },
    },
    ...section(
      {
        path: 'salary/list',
        name: 'worker-salary-list',
        component: () => import('./salary/OwnSalaryListPage.vue'),
        meta: { name: 'Зарплата', title: 'Зарплата.' },
      },
      {
        path: 'salary/detail/:cafeId',
        name: 'worker-salary-detail',
        component: () => import('./salary/OwnSalaryDetailPage.vue'),
        meta: { name: 'Зарплата' },
      },
    ),
  ],
}
