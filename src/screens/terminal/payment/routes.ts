import type { RouteRecordRaw } from 'vue-router'

const component = () => import('./PrecheckPage.vue')
// A slow register keeps nobody from paying.
const meta = {
  cafePermissions: ['terminal_operation', 'terminal_operation_receipt_pay'],
  hasOwnGuards: true,
}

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
