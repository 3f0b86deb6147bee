/*
 * Maps the terminal's addresses to pages that load on demand. The home sits at the empty path
 * inside the outer frame; the rest nests under a department, whose id is part of the address. Both
 * frames stay mounted while the user moves between their children. What a record asks of the user
 * stands in its `meta`, and other code navigates by `name`, so a renamed route breaks its callers.
 */
import type { RouteRecordRaw } from 'vue-router'
import { paymentRoutes } from './payment/routes'

/**
 * For looking only: home, tiles, calendar and plan. A record that needs more spreads it into an
 * object of its own, so the shared one stays unchanged.
 */
const seen = { cafePermissions: ['terminal'] }
/**
 * Tile, reception and customer share this one object, so a change here reaches all three.
 */
const worked = { cafePermissions: ['terminal_operation'], hasOwnGuards: true }

export const terminalRoutes: RouteRecordRaw = {
  path: 'terminal',
  component: () => import('./TerminalFrame.vue'),
  children: [
    {
      path: '',
      name: 'cafe-terminal',
      meta: {
        ...seen,
        menu: { group: 'cafe', order: 9, label: ['Терминал', 'Terminal'], icon: 'option' },
      },
      component: () => import('./HomePage.vue'),
    },
    {
      path: 'departament/:departmentId',
      component: () => import('./DepartmentFrame.vue'),
      children: [
        {
          path: 'tiles',
          name: 'cafe-terminal-tiles',
          meta: { ...seen, hasOwnGuards: true },
          component: () => import('./tiles/TilesPage.vue'),
        },
        {
          path: 'tile/:tileId',
          name: 'cafe-terminal-tile',
          meta: worked,
          component: () => import('./tiles/TilePage.vue'),
        },
        {
          path: 'reception',
          name: 'cafe-terminal-reception',
          meta: worked,
          component: () => import('./reception/ReceptionPage.vue'),
        },
        {
          path: 'customer/:customerUid',
          name: 'cafe-terminal-customer',
          meta: worked,
          component: () => import('./reception/CustomerPage.vue'),
        },
        ...paymentRoutes,
        {
          path: 'calendar',
          name: 'cafe-terminal-calendar',
          meta: seen,
          component: () => import('./calendar/CalendarPage.vue'),
        },
        {
          path: 'schema',
          name: 'cafe-terminal-schema',
          meta: { ...seen, hasOwnGuards: true },
          component: () => import('./plan/PlanPage.vue'),
        },
        {
          path: 'booking/new',
          name: 'cafe-terminal-booking-new',
          meta: { cafePermissions: ['terminal_booking_update'] },
          component: () => import('./bookings/BookingPage.vue'),
        },
        {
          path: 'booking/edit/:bookingId',
          name: 'cafe-terminal-booking-edit',
          meta: { cafePermissions: ['terminal_booking_view'] },
          component: () => import('./bookings/BookingPage.vue'),
        },
      ],
    },
  ],
}
