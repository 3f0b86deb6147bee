import { routeRecords, type AppRoute } from '@/core/router/routes'
import { accountRoutes } from '@/screens/account/routes'
import { authRoutes } from '@/screens/auth/routes'
import { cafeRoutes } from '@/screens/cafe/routes'
import { entityRoutes } from '@/screens/entities/routes'
import { newCafeRoutes } from '@/screens/newCafe/routes'
import { profileRoutes } from '@/screens/profile/routes'
import { showcaseRoutes } from '@/screens/showcase/routes'
import { workerRoutes } from '@/screens/workers/routes'

const routes: AppRoute[] = [
  authRoutes,
  profileRoutes,
  showcaseRoutes,
  {
    path: '/dashboard',
    name: 'main',
    redirect: { name: 'infopanel' },
    children: [...accountRoutes, entityRoutes, newCafeRoutes, workerRoutes],
  },
  cafeRoutes,
  { path: '/errors/access-denied', name: 'access-denied' },
]

export const appRoutes = [
  ...routeRecords(routes, () => import('@/screens/shared/NotBuiltPage.vue')),
  { path: '/:path(.*)*', redirect: { name: 'infopanel' } },
]
