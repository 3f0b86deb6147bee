import { section } from '@/core/router/routes'

export const supplierRoutes = section(
  {
    path: 'suppliers',
    name: 'supplier-list',
    meta: {
      menu: {
        group: 'stock',
        order: 2,
        label: ['Поставщики', 'Suppliers'],
        rights: ['suppliers_view'],
      },
      name: 'Поставщики',
      cafePermissions: ['suppliers'],
    },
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
)
