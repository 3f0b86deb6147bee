import type { AppRoute } from '@/core/router/routes'

export const entityRoutes: AppRoute = {
  path: 'entities',
  children: [
    { path: '', name: 'entities' },
    { path: 'detail/new', name: 'entities-new' },
    { path: 'detail/:entityId', name: 'entities-detail' },
  ],
}
