/*
 * Builds the route tree of one cafe from the route lists of its sections. The terminal and the
 * hall editor hang directly under the cafe's frame, while the hall view and the back office share
 * a second frame under "page". Child paths are relative, so "odds" of the cashflow section becomes
 * /cafe/1/page/odds.
 */
import type { RouteRecordRaw } from 'vue-router'
import { analysisRoutes } from '../analysis/routes'
import { cashflowRoutes } from '../cashflow/routes'
import { clientRoutes } from '../clients/routes'
import { financeRoutes } from '../finance/routes'
import { goodsRoutes } from '../goods/routes'
import { hallEditorRoute, hallViewRoute } from '../hall/routes'
import { inventoryRoutes } from '../inventory/routes'
import { loyaltyRoutes } from '../loyalty/routes'
import { menuRoutes } from '../menu/routes'
import { promotionRoutes } from '../promotions/routes'
import { scheduleRoutes } from '../schedule/routes'
import { settingsRoutes } from '../settings/routes'
import { stockRoutes } from '../stock/routes'
import { supplierRoutes } from '../suppliers/routes'
import { terminalRoutes } from '../terminal/routes'

/** Everything inside one cafe: terminal, hall editor and back office. */
export const cafeRoutes: RouteRecordRaw = {
  path: '/cafe/:id',
  component: () => import('./CafeFrame.vue'),
  children: [
    terminalRoutes,
    hallEditorRoute,
    {
      path: 'page',
      // This frame is itself a child of CafeFrame, so a back office page sits two frames deep, and
      // the terminal only one.
      component: () => import('./CafePageFrame.vue'),
      children: [
        hallViewRoute,
        ...menuRoutes,
        ...scheduleRoutes,
        ...stockRoutes,
        ...supplierRoutes,
        ...financeRoutes,
        ...cashflowRoutes,
        ...goodsRoutes,
        ...inventoryRoutes,
        ...settingsRoutes,
        ...analysisRoutes,
        ...clientRoutes,
        ...loyaltyRoutes,
        ...promotionRoutes,
      ],
    },
  ],
}
