import type { AppRoute } from '@/core/router/routes'

/** Who may redraw or see a hall plan may also set up the terminal. */
const cafePermissions = ['cafe_settings_terminal']

export const hallEditorRoute: AppRoute = {
  path: 'editor/:departmentId',
  name: 'editor',
  meta: { name: 'Редактор схемы зала', cafePermissions },
}

export const hallViewRoute: AppRoute = {
  path: 'editor-view/:departmentId',
  name: 'editor-view',
  meta: { name: 'Схема зала', cafePermissions },
}
