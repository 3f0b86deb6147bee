import type { AppRoute } from '@/core/router/routes'

export const supplierRoutes: AppRoute[] = [
  {
    path: 'suppliers',
    name: 'supplier-list',
    meta: { name: 'Поставщики', cafePermissions: ['suppliers'] },
  },
  {
    path: 'suppliers/:supplierId/detail',
    name: 'supplier-detail',
    meta: { name: 'Поставщики', cafePermissions: ['suppliers'] },
  },
  {
    path: 'suppliers/detail/new',
    name: 'supplier-new',
    meta: { name: 'Поставщики', cafePermissions: ['suppliers', 'suppliers_update'] },
  },
  {
    path: 'suppliers/add',
    name: 'suppliers-add',
    meta: { name: 'Поставщики', cafePermissions: ['suppliers', 'suppliers_update'] },
  },
]
