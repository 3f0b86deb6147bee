import type { AppRoute } from '@/core/router/routes'

/** Pages that show the controls and icons; the last two need a sign-in. */
export const showcaseRoutes: AppRoute = {
  path: '/ui-kit',
  children: [
    {
      path: '',
      name: 'icons',

      meta: { name: 'UI-Icons', isPublic: true },
    },
    { path: 'Tabs', name: 'tabs', meta: { name: 'UI-Tabs', isPublic: true } },
    {
      path: 'form/formElements/Buttons',
      name: 'form-formElements-Buttons',
      meta: { name: 'UI-Buttons', isPublic: true },
    },
    {
      path: 'form/formElements/Inputs',
      name: 'form-formElements-Inputs',
      meta: { name: 'UI-Inputs', isPublic: true },
    },
    {
      path: 'form/formElements/Switchers',
      name: 'form-formElements-Switchers',
      meta: { name: 'UI-switchers', isPublic: true },
    },
    { path: 'login', name: 'log-in', meta: { name: 'UI-logIn', isPublic: true } },
    { path: 'date-pickers', name: 'date-pickers', meta: { name: 'date-pickers', isPublic: true } },
    { path: 'dnd', name: 'dnd', meta: { name: 'dnd', isPublic: true } },
    { path: 'popup', name: 'popup', meta: { name: 'popup', isPublic: true } },
    { path: 'grids', name: 'grids', meta: { name: 'grids' } },
    { path: 'tables', name: 'tables', meta: { name: 'tables' } },
  ],
}
