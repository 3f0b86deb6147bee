/*
 * Places the loyalty programs under `loyalty`, inside one frame: the list, which also brings the
 * entry in the marketing menu, and a card page for both old and new programs.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

const name = 'Программа лояльности'

export const loyaltyRoutes: RouteRecordRaw[] = [
  {
    path: 'loyalty',
    component: () => import('./LoyaltyFrame.vue'),
    children: section(
      {
        path: '',
        name: 'cafe-loyalty',
        component: () => import('./LoyaltyListPage.vue'),
        meta: {
          menu: {
            group: 'marketing',
            order: 1,
            label: ['Программы лояльности', 'Loyalty programs'],
          },
          name,
          cafePermissions: ['marketing_loyalty', 'marketing_loyalty_view'],
        },
      },
      {
        path: 'detail/:loyaltyId',
        name: 'cafe-loyalty-detail',
        component: () => import('./LoyaltyCardPage.vue'),
        meta: { name, cafePermissions: ['marketing_loyalty_view'] },
      },
      {
        path: 'new',
        name: 'cafe-loyalty-new',
        // The same page as `detail`, but without a `loyaltyId` in the route, and with the
        // permission to update where `detail` names the one to view.
        component: () => import('./LoyaltyCardPage.vue'),
        meta: { name, cafePermissions: ['marketing_loyalty_update'] },
      },
    ),
  },
]
