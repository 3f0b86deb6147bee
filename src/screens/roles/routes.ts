import { section, type AppRoute } from '@/core/router/routes'

export const roleRoutes: AppRoute = {
  path: 'jobs',
  children: section(
    {
      path: '',
      name: 'workers-jobs-list',
      meta: {
        menu: {
          group: 'staff',
          order: 2,
          label: ['Должности', 'Jobs'],
          rights: ['employees_roles_view'],
        },
        name: 'Должности',
        permissions: ['employees_roles'],
      },
    },
    { path: 'new', name: 'workers-jobs-new' },
    { path: 'detail/:cafeId/:jobId', name: 'workers-jobs-detail' },
  ),
}
