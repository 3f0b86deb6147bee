/*
 * Declares the list of legal entities and the card page that serves both new and existing ones.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

export const entityRoutes: RouteRecordRaw = {
  path: 'entities',
  component: () => import('./EntitiesFrame.vue'),
  children: section(
    {
      path: '',
      name: 'entities',
      component: () => import('./EntityListPage.vue'),
      meta: {
        menu: { group: 'organisations', order: 2, label: ['Юридические лица', 'Entities'] },
        title: 'Юридические лица.',
      },
    },
    {
      path: 'detail/new',
      name: 'entities-new',
      // The router ranks a fixed segment above a parameter, so "detail/new" comes here and isn't
      // taken for an entity with the id "new".
      component: () => import('./EntityCardPage.vue'),
    },
    {
      path: 'detail/:entityId',
      name: 'entities-detail',
      component: () => import('./EntityCardPage.vue'),
    },
  ),
}
