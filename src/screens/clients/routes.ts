/*
 * Declares the bracelets page and the client pages, each group inside a frame of its own. The two
 * list pages bring entries for the marketing menu, while the pages for editing, creating and
 * merging have none. Viewing, changing, creating and merging clients each name a permission of
 * their own.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

/**
 * Goes into the meta of the client pages as their common name; the route names, such as
 * "clients-edit", are separate and have to stay unique.
 */
const name = 'Клиенты'

export const clientRoutes: RouteRecordRaw[] = [
  {
    path: 'NFC',
    component: () => import('./bracelets/BraceletsFrame.vue'),
    children: [
      {
        path: '',
        name: 'NFC',
        component: () => import('./bracelets/BraceletsPage.vue'),
        meta: {
          menu: {
            group: 'marketing',
            order: 3,
            label: ['Браслеты', 'NFC'],
            notOnPhones: true,
          },
          name: 'Браслеты',
          cafePermissions: ['marketing_nfc', 'marketing_nfc_view'],
        },
      },
    ],
  },
  {
    path: 'clients',
    component: () => import('./ClientsFrame.vue'),
    children: section(
      {
        path: 'read',
        name: 'clients',
        component: () => import('./ClientsPage.vue'),
        meta: {
          menu: { group: 'marketing', order: 2, label: ['Клиенты', 'Guests'] },
          name,
          cafePermissions: ['marketing_clients_view'],
        },
      },
      {
        path: 'edit/:clientId',
        name: 'clients-edit',
        component: () => import('./ClientEditor.vue'),
        meta: { name, cafePermissions: ['marketing_clients_update_delete'] },
      },
      {
        path: 'edit/',
        name: 'clients-new',
        // The same editor as for an existing client, but this address gives it no clientId, and it
        // needs the permission to create.
        component: () => import('./ClientEditor.vue'),
        meta: { name, cafePermissions: ['marketing_clients_create'] },
      },
      {
        path: 'merge',
        name: 'clients-merge',
        component: () => import('./ClientMerge.vue'),
        meta: { name, cafePermissions: ['marketing_clients_merge'] },
      },
      {
        path: 'merge/history',
        name: 'clients-merge-history',
        component: () => import('./MergeHistoryPage.vue'),
        meta: { name, cafePermissions: ['marketing_clients_merge'] },
      },
    ),
  },
]
