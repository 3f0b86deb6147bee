import type { AppRoute } from '@/core/router/routes'

const meta = { section: 'cafes' }

export const newCafeRoutes: AppRoute = {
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
