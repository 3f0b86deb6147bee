import type { AppRoute } from '@/core/router/routes'

export const inventoryRoutes: AppRoute[] = [
  {
    path: 'inventory',
    name: 'inventory',
    meta: { name: 'Инвентаризация', cafePermissions: ['inventory'] },
  },
  {
    path: 'inventory/detail/:invId',
    name: 'detail',
    meta: { name: 'Инвентаризация', cafePermissions: ['inventory'] },
  },
  {
    path: 'inventory/start',
    name: 'inventory-start',
    meta: {
      name: 'Информация о инвентаризации',
      cafePermissions: ['inventory', 'inventory_update'],
    },
  },
  {
    path: 'inventory/end/:invId',
    name: 'inventoryend',
    meta: { name: 'Инвентаризация', cafePermissions: ['inventory', 'inventory_update'] },
  },
]
