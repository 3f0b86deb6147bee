/*
 * Places the inventory pages under `inventory`, inside one frame: the list, one inventory by its
 * id, the start of a new one and the count that ends it. Each page is loaded when it is first
 * visited.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

const name = 'Инвентаризация'
/**
 * For the list and the detail page; starting and counting name `inventory_update` in its place.
 */
const view = ['inventory', 'inventory_view']

export const inventoryRoutes: RouteRecordRaw[] = [
  {
    path: 'inventory',
    component: () => import('./InventoryFrame.vue'),
    children: section(
      {
        path: '',
        name: 'inventory',
        component: () => import('./InventoryListPage.vue'),
        meta: {
          name,
          cafePermissions: view,
          menu: { group: 'stock', order: 3, label: ['Инвентаризация', 'Inventory'] },
        },
      },
      {
        path: 'detail/:invId',
        name: 'detail',
        component: () => import('./InventoryDetailPage.vue'),
        meta: { name, cafePermissions: view },
      },
      {
        path: 'start',
        name: 'inventory-start',
        // No id in the path, since the inventory doesn't exist yet; `useInventoryStart` gets one
        // from the store.
        component: () => import('./InventoryStartPage.vue'),
        meta: {
          name: 'Информация об инвентаризации',
          cafePermissions: ['inventory', 'inventory_update'],
        },
      },
      {
        path: 'end/:invId',
        name: 'inventoryend',
        component: () => import('./InventoryCountPage.vue'),
        meta: { name, cafePermissions: ['inventory', 'inventory_update'] },
      },
    ),
  },
]
