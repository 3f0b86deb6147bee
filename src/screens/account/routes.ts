import type { AppRoute } from '@/core/router/routes'
import { entityRoutes } from '../entities/routes'
import { newCafeRoutes } from '../newCafe/routes'
import { workerRoutes } from '../workers/routes'

/** Every signed-in page outside a cafe; most have addresses of their own. */
export const accountRoutes: AppRoute = {
  path: '/dashboard',
  name: 'main',
  redirect: { name: 'infopanel' },
  children: [
    {
      path: '',
      children: [
        { path: '/infopanel', name: 'infopanel' },
        { path: '/infopanel/notifications', name: 'infopanel-notif' },
        { path: '/infopanel/news', name: 'infopanel-news-list' },
        { path: '/infopanel/news/detail/:id', name: 'infopanel-news-detail' },
      ],
    },
    { path: '/cafes', name: 'cafes' },
    entityRoutes,
    newCafeRoutes,
    workerRoutes,
  ],
}

export const accessDeniedRoute: AppRoute = { path: '/errors/access-denied', name: 'access-denied' }
