import type { RouteRecordRaw } from 'vue-router'
import { accessDeniedRoute, accountRoutes } from '@/screens/account/routes'
import { authRoutes } from '@/screens/auth/routes'
import { cafeRoutes } from '@/screens/cafe/routes'
import { profileRoutes } from '@/screens/profile/routes'
import { showcaseRoutes } from '@/screens/showcase/routes'

export const appRoutes: RouteRecordRaw[] = [
  authRoutes,
  profileRoutes,
  showcaseRoutes,
  accountRoutes,
  cafeRoutes,
  accessDeniedRoute,
  { path: '/:path(.*)*', redirect: '/infopanel' },
]
