import type { AppRoute } from '@/core/router/routes'

export const scheduleRoutes: AppRoute[] = [
  { path: 'schedule', name: 'cafe-schedule', meta: { name: 'График' } },
]
