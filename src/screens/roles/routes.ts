import type { AppRoute } from '@/core/router/routes'

export const roleRoutes: AppRoute = {
  path: 'jobs',
  children: [
    {
      path: '',
      name: 'workers-jobs-list',
      meta: { name: 'Должности', permissions: ['employees_roles'] },
    },
    { path: 'new', name: 'workers-jobs-new' },
    { path: 'detail/:cafeId/:jobId', name: 'workers-jobs-detail' },
  ],
}
