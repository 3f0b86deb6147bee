import { routeRecords } from '@/core/router/routes'
import { accessDeniedRoute, accountRoutes } from '@/screens/account/routes'
import { authRoutes } from '@/screens/auth/routes'
import { cafeRoutes } from '@/screens/cafe/routes'
import { profileRoutes } from '@/screens/profile/routes'
import { showcaseRoutes } from '@/screens/showcase/routes'

export const appRoutes = [
  ...routeRecords(
    [authRoutes, profileRoutes, showcaseRoutes, accountRoutes, cafeRoutes, accessDeniedRoute],
    () => import('@/screens/shared/NotBuiltPage.vue'),
  ),
  { path: '/:path(.*)*', redirect: '/infopanel' },
]
