import type { RouteRecordRaw } from 'vue-router'

/** Who may redraw or see a hall plan may also set up the terminal. */
const cafePermissions = ['cafe_settings_terminal']

export const hallEditorRoute: RouteRecordRaw = {
  path: 'editor',
  // Another department gets an editor of its own.
  component: () => import('@/ui/layout/SectionFrame.vue'),
  children: [
    {
      path: ':departmentId',
      name: 'editor',
      component: () => import('./HallEditorPage.vue'),
      meta: { name: 'Редактор схемы зала', cafePermissions },
    },
  ],
}

export const hallViewRoute: RouteRecordRaw = {
  path: 'editor-view/:departmentId',
  name: 'editor-view',
  component: () => import('./HallViewPage.vue'),
  meta: { name: 'Схема зала', cafePermissions },
}
