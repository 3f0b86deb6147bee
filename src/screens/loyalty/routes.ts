import type { AppRoute } from '@/core/router/routes'

export const loyaltyRoutes: AppRoute[] = [
  {
    path: 'loyalty',
    name: 'cafe-loyalty',
    meta: { name: 'Программа лояльности', cafePermissions: ['marketing_loyalty'] },
  },
  {
    path: 'loyalty/detail/:loyaltyId',
    name: 'cafe-loyalty-detail',
    meta: { name: 'Программа лояльности', cafePermissions: ['marketing_loyalty_view'] },
  },
  {
    path: 'loyalty/new',
    name: 'cafe-loyalty-new',
    meta: { name: 'Программа лояльности', cafePermissions: ['marketing_loyalty_update'] },
  },
]
