/*
 * Puts the schedule page into the cafe group of the menu, under the cafe permission schedule_view,
 * and loads it on demand.
 */
import type { RouteRecordRaw } from 'vue-router'

export const scheduleRoutes: RouteRecordRaw[] = [
  {
    path: 'schedule',
    name: 'cafe-schedule',
    component: () => import('./SchedulePage.vue'),
    meta: {
      menu: { group: 'cafe', order: 3, label: ['График', 'Schedule'], icon: 'grafik' },
      name: 'График',
      cafePermissions: ['schedule_view'],
    },
  },
]
