import { section, type AppRoute } from '@/core/router/routes'

export const entityRoutes: AppRoute = {
  path: 'entities',
  children: section(
    {
      path: '',
      name: 'entities',
      meta: { menu: { group: 'organisations', order: 2, label: ['Юридические лица', 'Entities'] } },
    },
    { path: 'detail/new', name: 'entities-new' },
    { path: 'detail/:entityId', name: 'entities-detail' },
  ),
}
