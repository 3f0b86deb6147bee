import { section } from '@/core/router/routes'

export const loyaltyRoutes = section(
  {
    path: 'loyalty',
    name: 'cafe-loyalty',
    meta: {
      menu: {
        group: 'marketing',
        order: 1,
        label: ['Программы лояльности', 'Loyalty programs'],
        rights: ['marketing_loyalty_view'],
      },
      name: 'Программа лояльности',
      cafePermissions: ['marketing_loyalty'],
    },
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
)
