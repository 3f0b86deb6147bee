import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

export const roleRoutes: RouteRecordRaw = {
  path: 'jobs',
  component: () => import('./RolesFrame.vue'),
  // Servers tell these rights apart in ways of their own.
  meta: { permissions: ['employees_roles*'] },
  children: section(
    {
      path: '',
      name: 'workers-jobs-list',
      component: () => import('./RoleListPage.vue'),
      meta: {
        menu: {
          group: 'staff',
          order: 2,
          label: ['Должности', 'Jobs'],
        },
        name: 'Должности',
        title: 'Должности.',
      },
    },
    {
      path: 'new',
      name: 'workers-jobs-new',
      component: () => import('./RoleCardPage.vue'),
      meta: { permissions: ['employees_roles_create'] },
    },
    {
      path: 'detail/:cafeId/:jobId',
      name: 'workers-jobs-detail',
      component: () => import('./RoleCardPage.vue'),
    },
  ),
}

/** The job of one employee stands among the employees. */
export const workerJobRoutes: RouteRecordRaw[] = [
  {
    path: 'details/job/:userId/:jobId',
    name: 'workers-job',
    component: () => import('./WorkerJobPage.vue'),
  },
  // An old address: people get another job by an invitation.
  { path: 'details/job/:userId/new', name: 'workers-job-new', redirect: { name: 'workers-add' } },
]
