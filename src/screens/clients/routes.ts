import { section, type AppRoute } from '@/core/router/routes'

export const clientRoutes: AppRoute[] = [
  {
    path: 'NFC',
    name: 'NFC',
    meta: {
      menu: {
        group: 'marketing',
        order: 3,
        label: ['Браслеты', 'NFC'],
        rights: ['marketing_nfc_view'],
        notOnPhones: true,
      },
      name: 'Браслеты',
      cafePermissions: ['marketing_nfc'],
    },
  },
  ...section(
    {
      path: 'clients/read',
      name: 'clients',
      meta: {
        menu: { group: 'marketing', order: 2, label: ['Клиенты', 'Guests'] },
        name: 'Клиенты',
        cafePermissions: ['marketing_clients_view'],
      },
    },
    {
      path: 'clients/edit/:clientId',
      name: 'clients-edit',
      meta: { name: 'Клиенты', cafePermissions: ['marketing_clients_update_delete'] },
    },
    {
      path: 'clients/edit',
      name: 'clients-new',
      meta: { name: 'Клиенты', cafePermissions: ['marketing_clients_create'] },
    },
    {
      path: 'clients/merge',
      name: 'clients-merge',
      meta: { name: 'Клиенты', cafePermissions: ['marketing_clients_merge'] },
    },
    {
      path: 'clients/merge/history',
      name: 'clients-merge-history',
      meta: { name: 'Клиенты', cafePermissions: ['marketing_clients'] },
    },
  ),
]
