/*
 * Describes one nested route: a layout at /ui-kit and the demo pages that open inside it. Child
 * paths are relative, so 'popup' becomes /ui-kit/popup. Navigation goes by each child's own name,
 * while the name inside meta is separate text that may differ from it, as with 'log-in' and
 * 'UI-logIn'.
 */
import type { RouteRecordRaw } from 'vue-router'

/** Pages that show the controls and icons; the last two need a sign-in. */
export const showcaseRoutes: RouteRecordRaw = {
  path: '/ui-kit',
  // The import sits inside a function, so the layout's code is fetched when the route is first
  // visited and not at startup. The child pages load in the same way.
  component: () => import('./UiKitLayout.vue'),
  children: [
    {
      path: '',
      name: 'icons',
      component: () => import('./PageIcons.vue'),
      meta: { name: 'UI-Icons', isPublic: true },
    },
    {
      path: 'Tabs',
      name: 'tabs',
      component: () => import('./PageTabs.vue'),
      meta: { name: 'UI-Tabs', isPublic: true },
    },
    {
      path: 'form/formElements/Buttons',
      name: 'form-formElements-Buttons',
      component: () => import('./PageButtons.vue'),
      meta: { name: 'UI-Buttons', isPublic: true },
    },
    {
      path: 'form/formElements/Inputs',
      name: 'form-formElements-Inputs',
      component: () => import('./PageInputs.vue'),
      meta: { name: 'UI-Inputs', isPublic: true },
    },
    {
      path: 'form/formElements/Switchers',
      name: 'form-formElements-Switchers',
      component: () => import('./PageSwitches.vue'),
      meta: { name: 'UI-switchers', isPublic: true },
    },
    {
      path: 'login',
      name: 'log-in',
      component: () => import('./PageLogin.vue'),
      meta: { name: 'UI-logIn', isPublic: true },
    },
    {
      path: 'date-pickers',
      name: 'date-pickers',
      component: () => import('./PageDatePickers.vue'),
      meta: { name: 'date-pickers', isPublic: true },
    },
    {
      path: 'dnd',
      name: 'dnd',
      component: () => import('./PageDnd.vue'),
      meta: { name: 'dnd', isPublic: true },
    },
    {
      path: 'popup',
      name: 'popup',
      component: () => import('./PagePopup.vue'),
      meta: { name: 'popup', isPublic: true },
    },
    {
      path: 'office',
      name: 'office',
      component: () => import('./PageOffice.vue'),
      meta: { name: 'office', isPublic: true },
    },
    {
      path: 'wizard',
      name: 'wizard',
      component: () => import('./PageWizard.vue'),
      meta: { name: 'wizard', isPublic: true },
    },
    {
      path: 'grids',
      name: 'grids',
      // The isPublic flag is absent here and not set to false. The parent has no meta to inherit
      // from, so a new page that should open without a sign-in has to carry the flag itself.
      component: () => import('./PageGrids.vue'),
      meta: { name: 'grids' },
    },
    {
      path: 'tables',
      name: 'tables',
      component: () => import('./PageTables.vue'),
      meta: { name: 'tables' },
    },
  ],
}
