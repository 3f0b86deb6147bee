/*
 * Declares the route tree for staff: a frame with the list, the invitation and the card of one
 * worker, beside the routes for roles and salaries that are made elsewhere. Pages are imported by
 * functions, so that their code loads when a route is first entered.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'
import { roleRoutes, workerJobRoutes } from '../roles/routes'
import { salaryRoutes } from '../salary/routes'

/** Staff of all the user's cafes: tied to no single one, so any cafe's right opens them. */
export const workerRoutes: RouteRecordRaw = {
  path: '/workers',
  meta: { permissions: ['employees'] },
  children: [
    {
      path: 'list',
      component: () => import('./WorkersFrame.vue'),
      meta: { permissions: ['employees_list'] },
      children: section(
        {
          path: '',
          name: 'workers-list',
          component: () => import('./WorkerListPage.vue'),
          meta: {
            menu: { group: 'staff', order: 1, label: ['Все сотрудники', 'All workers'] },
            name: 'Сотрудники',
            title: 'Сотрудники.',
          },
        },
        {
          path: 'add',
          name: 'workers-add',
          // The merged `route.meta` takes each key from the deepest route, so here `permissions`
          // is the invite right alone, in place of the frame's `employees_list`.
          component: () => import('./InviteWorkerPage.vue'),
          meta: { title: 'Сотрудники.', permissions: ['employees_invite'] },
        },
        {
          path: 'details/:workerId',
          name: 'workers-details',
          // It names no right of its own, so the merged meta keeps `employees_list` from the
          // frame.
          component: () => import('./WorkerCardPage.vue'),
          meta: { name: 'Сотрудник' },
        },
        ...workerJobRoutes,
      ),
    },
    roleRoutes,
    salaryRoutes,
  ],
}
