import type { AppRoute } from '@/core/router/routes'

export const newCafeRoutes: AppRoute = {
  path: '/cafe-new',
  children: [
    { path: 'entity', name: 'cafe-new-entity' },
    { path: 'info', name: 'cafe-new-info' },
  ],
}
