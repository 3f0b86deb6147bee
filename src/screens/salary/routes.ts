/*
 * Declares the salary branch of the router: a list at the bare path, and a detail and a payment
 * page that take a cafe and a person from the address. All three are drawn inside one frame and
 * stand under its permission pattern.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * Shared by the three pages. The list spreads it into an object of its own, so its menu entry
 * doesn't reach the other two.
 */
const meta = { name: 'Зарплата', title: 'Зарплата.' }

export const salaryRoutes: RouteRecordRaw = {
  path: 'salary',
  // Another person in the address is another page: money mustn't go to the one before.
  component: () => import('@/ui/layout/SectionFrame.vue'),
  meta: { permissions: ['employees_salary*'] },
  children: section(
    {
      path: '',
      name: 'workers-salary-list',
      component: () => import('./SalaryListPage.vue'),
      meta: {
        ...meta,
        menu: {
          group: 'staff',
          order: 3,
          label: ['Зарплата', 'Salary'],
        },
      },
    },
    {
      path: 'detail/:cafeId/:userId',
      name: 'workers-salary-detail',
      component: () => import('./SalaryDetailPage.vue'),
      meta,
    },
    {
      path: 'payment/:cafeId/:userId',
      name: 'workers-salary-payment',
      component: () => import('./SalaryPaymentPage.vue'),
      meta,
    },
  ),
}
