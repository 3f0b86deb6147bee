import type { AppRoute } from '@/core/router/routes'

/** The terminal's own routes, as its screens name them. */
export const TerminalRouteName = {
  Main: 'cafe-terminal',
  Tile: 'cafe-terminal-tile',
  CustomerDetail: 'cafe-terminal-customer',
  PrecheckTile: 'cafe-terminal-precheck-tile',
  PrecheckCustomer: 'cafe-terminal-precheck-customer',
  BookingNew: 'cafe-terminal-booking-new',
  BookingEdit: 'cafe-terminal-booking-edit',
  TileView: 'cafe-terminal-tiles',
  ReceptionView: 'cafe-terminal-reception',
  CalendarView: 'cafe-terminal-calendar',
  SchemaView: 'cafe-terminal-schema',
} as const

const seen = { cafePermissions: ['terminal'] }
const worked = { cafePermissions: ['terminal_operation'] }

export const terminalRoutes: AppRoute = {
  path: 'terminal',
  children: [
    { path: '', name: TerminalRouteName.Main, meta: seen },
    {
      path: 'departament/:departmentId',
      children: [
        { path: 'tiles', name: TerminalRouteName.TileView, meta: seen },
        { path: 'tile/:tileId', name: TerminalRouteName.Tile, meta: worked },
        { path: 'reception', name: TerminalRouteName.ReceptionView, meta: worked },
        { path: 'customer/:customerUid', name: TerminalRouteName.CustomerDetail, meta: worked },
        { path: 'precheck/tile/:tileId', name: TerminalRouteName.PrecheckTile, meta: worked },
        {
          path: 'precheck/customer/:customerUid',
          name: TerminalRouteName.PrecheckCustomer,
          meta: worked,
        },
        { path: 'calendar', name: TerminalRouteName.CalendarView, meta: seen },
        { path: 'schema', name: TerminalRouteName.SchemaView, meta: seen },
        {
          path: 'booking/new',
          name: TerminalRouteName.BookingNew,
          meta: { cafePermissions: ['terminal_booking_update'] },
        },
        {
          path: 'booking/edit/:bookingId',
          name: TerminalRouteName.BookingEdit,
          meta: { cafePermissions: ['terminal_booking_view'] },
        },
      ],
    },
  ],
}
