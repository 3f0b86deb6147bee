import { section, type AppRoute } from '@/core/router/routes'
import { roleRoutes } from '../roles/routes'
import { salaryRoutes } from '../salary/routes'

/** Staff of all the user's cafes: tied to no single one, so any cafe's right opens them. */
export const workerRoutes: AppRoute = {
  path: '/workers',
  meta: { permissions: ['employees'] },
  children: [
    {
      path: 'list',
      meta: { permissions: ['employees_list'] },
      children: section(
        {
          path: '',
          name: 'workers-list',
          meta: {
            menu: { group: 'staff', order: 1, label: ['Все сотрудники', 'All workers'] },
            name: 'Сотрудники',
          },
        },
        { path: 'add', name: 'workers-add' },
        { path: 'details/:workerId', name: 'workers-details', meta: { name: 'Сотрудник' } },
        { path: 'details/job/:userId/:jobId', name: 'workers-job' },
        { path: 'details/job/:userId/new', name: 'workers-job-new' },
      ),
    },
    roleRoutes,
    salaryRoutes,
  ],
}
