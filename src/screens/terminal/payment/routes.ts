import type { RouteRecordRaw } from 'vue-router'

const component = () => import('./PrecheckPage.vue')
// A slow register keeps nobody from paying. Who takes no payments sees here why a table is closed to him.
const meta = { cafePermissions: ['terminal_operation'], hasOwnGuards: true }

/** Under a department of the terminal. */
export const paymentRoutes: RouteRecordRaw[] = [
  { path: 'precheck/tile/:tileId', name: 'cafe-terminal-precheck-tile', meta, component },
  {
    path: 'precheck/customer/:customerUid',
    name: 'cafe-terminal-precheck-customer',
    meta,
    component,
  },
]
