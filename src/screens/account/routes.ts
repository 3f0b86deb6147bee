import type { AppRoute } from '@/core/router/routes'

/** Info panel and list of cafes; addresses of their own, inside the account frame. */
export const accountRoutes: AppRoute[] = [
  {
    path: '',
    children: [
      { path: '/infopanel', name: 'infopanel' },
      { path: '/infopanel/notifications', name: 'infopanel-notif' },
      { path: '/infopanel/news', name: 'infopanel-news-list' },
      { path: '/infopanel/news/detail/:id', name: 'infopanel-news-detail' },
    ],
  },
  { path: '/cafes', name: 'cafes' },
]
