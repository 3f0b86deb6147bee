/*
 * Builds the route tree of the account and a separate route for refused access. Pages nest inside
 * AccountFrame.vue, and the info panel's pages inside a second frame as well, while their
 * components load on demand. The `menu` records in `meta` name the group and order under which a
 * page is listed, and accountMenu.ts asks for those groups by name.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'
import { entityRoutes } from '../entities/routes'
import { newCafeRoutes } from '../newCafe/routes'
import { workerRoutes } from '../workers/routes'

/** Every signed-in page outside a cafe; most have addresses of their own. */
export const accountRoutes: RouteRecordRaw = {
  path: '/dashboard',
  name: 'main',
  component: () => import('./AccountFrame.vue'),
  redirect: { name: 'infopanel' },
  children: [
    {
      path: '',
      // An empty path adds a frame without adding to the address. The children start with a slash,
      // so `/infopanel` is matched as it stands, not as `/dashboard/infopanel`, and is still drawn
      // inside both frames.
      component: () => import('./InfoPanelFrame.vue'),
      children: section(
        {
          path: '/infopanel',
          name: 'infopanel',
          component: () => import('./InfoPanelPage.vue'),
          meta: {
            title: 'Инфопанель.',
            menu: { group: 'account', order: 1, label: ['Инфопанель', 'Infopanel'], icon: 'info' },
          },
        },
        {
          path: '/infopanel/notifications',
          name: 'infopanel-notif',
          component: () => import('./NotificationsPage.vue'),
          meta: { title: 'Уведомления.' },
        },
        {
          path: '/infopanel/news',
          name: 'infopanel-news-list',
          component: () => import('./NewsListPage.vue'),
          meta: { title: 'Новости системы.' },
        },
        {
          path: '/infopanel/news/detail/:id',
          name: 'infopanel-news-detail',
          component: () => import('./NewsDetailPage.vue'),
          meta: { title: 'Новости системы.' },
        },
      ),
    },
    {
      path: '/cafes',
      name: 'cafes',
      component: () => import('./CafesPage.vue'),
      meta: {
        menu: { group: 'organisations', order: 1, label: ['Организации', 'Organisations'] },
        title: 'Заведения.',
      },
    },
    entityRoutes,
    newCafeRoutes,
    workerRoutes,
  ],
}

/**
 * Stands beside the account's tree, not in it, so the page appears without the account's frame.
 */
export const accessDeniedRoute: RouteRecordRaw = {
  path: '/errors/access-denied',
  name: 'access-denied',
  component: () => import('./AccessDeniedPage.vue'),
}
