import { section } from '@/core/router/routes'

export const inventoryRoutes = section(
  {
    path: 'inventory',
    name: 'inventory',
    meta: {
      menu: {
        group: 'stock',
        order: 3,
        label: ['Инвентаризация', 'Inventory'],
        rights: ['inventory_view'],
      },
      name: 'Инвентаризация',
      cafePermissions: ['inventory'],
    },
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
)
