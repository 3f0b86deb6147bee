/*
 * Declares the supplier pages under one frame: a list, which also has a menu entry, and a card
 * that serves both stored and new suppliers. Both groups of permissions start from 'suppliers' and
 * differ in the second slug.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

const name = 'Поставщики'
const view = ['suppliers', 'suppliers_view']

export const supplierRoutes: RouteRecordRaw[] = [
  {
    path: 'suppliers',
    component: () => import('./SuppliersFrame.vue'),
    children: section(
      {
        path: '',
        name: 'supplier-list',
        component: () => import('./SupplierListPage.vue'),
        meta: {
          name,
          cafePermissions: view,
          menu: { group: 'stock', order: 2, label: ['Поставщики', 'Suppliers'] },
        },
      },
      {
        path: ':supplierId/detail',
        name: 'supplier-detail',
        component: () => import('./SupplierCardPage.vue'),
        meta: { name, cafePermissions: view },
      },
      {
        path: 'detail/new',
        name: 'supplier-new',
        // The same component as for 'supplier-detail', but this address supplies no supplierId and
        // asks for the update permission.
        component: () => import('./SupplierCardPage.vue'),
        meta: { name, cafePermissions: ['suppliers', 'suppliers_update'] },
      },
      // An old address; a new supplier is made in the card.
      { path: 'add', name: 'suppliers-add', redirect: { name: 'supplier-new' } },
    ),
  },
]
