/*
 * Lays out the promotions branch: `PromotionsFrame` surrounds the tabbed list, the promotion card
 * and the coupon page, each loaded on demand. The path has no leading slash, so the branch must be
 * nested under another route.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

export const promotionRoutes: RouteRecordRaw[] = [
  {
    path: 'promotions',
    component: () => import('./PromotionsFrame.vue'),
    children: section(
      {
        path: ':activeTab?',
        name: 'cafe-promotions',
        // The tab is optional. The fixed path "new" outranks this parameter, so it can't be the
        // name of a tab.
        component: () => import('./PromotionsPage.vue'),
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
        path: 'detail/:promotionId',
        name: 'cafe-promotion-detail',
        component: () => import('./PromotionCard.vue'),
        meta: { name: 'Редактирование акции', cafePermissions: ['marketing_promotions_view'] },
      },
      {
        path: 'new',
        name: 'cafe-promotion-new',
        // The same card as for editing, but without a `promotionId` and under the update right.
        component: () => import('./PromotionCard.vue'),
        meta: { name: 'Новая акция', cafePermissions: ['marketing_promotions_update'] },
      },
      {
        path: 'details/:couponId',
        name: 'cafe-coupon-detail',
        // "details" leads to a coupon, "detail" to a promotion.
        component: () => import('./CouponPage.vue'),
        meta: {
          name: 'Информация о купоне',
          cafePermissions: ['marketing_promotions_coupon_view'],
        },
      },
    ),
  },
]
