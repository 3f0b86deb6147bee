/*
 * Leads through a new organisation at `/cafe-new` in two steps, `entity` and `info`, which share
 * one frame and one `meta` object.
 */
import type { RouteRecordRaw } from 'vue-router'

const meta = { section: 'cafes', title: 'Новая организация.' }

export const newCafeRoutes: RouteRecordRaw = {
  path: '/cafe-new',
  component: () => import('./NewCafeFrame.vue'),
  children: [
    {
      path: 'entity',
      name: 'cafe-new-entity',
      component: () => import('./OwnerStep.vue'),
      meta,
    },
    { path: 'info', name: 'cafe-new-info', component: () => import('./CafeStep.vue'), meta },
  ],
}
