import { section } from '@/core/router/routes'

export const promotionRoutes = section(
  {
    path: 'promotions/:activeTab?',
    name: 'cafe-promotions',
    meta: {
      menu: {
        group: 'marketing',
        order: 4,
        label: ['Акции', 'Promotions'],
        rights: ['marketing_promotions_view', 'marketing_promotions_coupon_view'],
      },
      name: 'Акции',
      cafePermissions: ['marketing_loyalty'],
    },
  },
  {
    path: 'promotions/detail/:promotionId',
    name: 'cafe-promotion-detail',
    meta: { name: 'Редактирование акции', cafePermissions: ['marketing_promotions_view'] },
  },
  {
    path: 'promotions/new',
    name: 'cafe-promotion-new',
    meta: { name: 'Новая акция', cafePermissions: ['marketing'] },
  },
  {
    path: 'promotions/details/:couponId',
    name: 'cafe-coupon-detail',
    meta: { name: 'Информация о купоне', cafePermissions: ['marketing'] },
  },
)
