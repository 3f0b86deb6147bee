/*
 * Mounts the hall plan with a router and filled stores, and checks what the cashier sees and where
 * clicks lead. Each test sets halls and tiles, then calls open, which hands them to the terminal
 * store and mounts the page; the stubbed server answers from the same variables. A later change to
 * them reaches the page only through another answer. The last test mounts nothing and passes
 * bookings straight through awaited and bookingMarks.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { beforeAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h } from 'vue'
import { RouterView } from 'vue-router'
import { setDisplayZone } from '@/core/format/zone'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { createStores } from '@/core/stores'
import { makeBooking } from '@/domain/terminal/bookings/bookings'
import { makeCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { awaited } from '../bookings/nextBookings'
import { useWayOut } from '../payment/useWayOut'
import { bookingMarks } from './floorState'
import PlanPage from './PlanPage.vue'

let page: VueWrapper
let tiles: Record<string, unknown>[]
let halls: { id: number; views?: string[]; isDrawn?: boolean; first?: string }[]
/**
 * Set by the payment component's setup, so a test has to open the payment before it uses this.
 */
let wayOut: ReturnType<typeof useWayOut>

const table = (id: number, rest = {}) => ({
  id,
  tileTypeId: 'table',
  tileNumber: id,
  value: `Стол ${id}`,
  status: 'free',
  ...rest,
})
/**
 * The id serves as x, so the places 5 to 8 stand side by side without overlapping.
 */
const placed = (tileId: number) => ({
  entityType: 1,
  resizingType: 2,
  position: { x: tileId, y: 1 },
  size: { width: 1, height: 1 },
  tileId,
})
/**
 * Reads halls and tiles when it is called, so each answer carries their present values. Only hall
 * 1 gets the tiles.
 */
const update = () => ({
  receipts: [],
  customers: [],
  sales: [],
  department: halls.map(({ id, views = ['schema'], first }) => ({
    id,
    name: `Зал ${id}`,
    departmentViews: views,
    departmentViewDefault: first,
    tiles: id === 1 ? tiles : [],
  })),
})

/** What the server answers; the floor's own picture is what the terminal has opened with. */
const answers: Record<string, () => unknown> = {
  receipts: update,
  // Every drawn hall has the places 5 to 8, whatever tiles the terminal knows; no answer ever
  // brings a tile 8.
  schemes: () =>
    halls.map(({ id, isDrawn = true }) => ({
      departmentId: id,
      schema: isDrawn ? { version: 1, entities: [5, 6, 7, 8].map(placed) } : null,
    })),
  // Tile 7 comes from here and never with update, which makes it a table that the plan can name
  // but the terminal lacks.
  tiles: () => ({
    tiles: [{ id: 7, tileTypeId: 'table', tileNumber: 7, value: 'Новый', seatsAmount: 2 }],
    employees: [],
  }),
}

beforeEach(() => {
  halls = [{ id: 1 }]
  tiles = [
    table(5, {
      status: 'busy',
      numberOfCustomers: 2,
      openedAt: '2027-01-01 10:05:00',
      amount: 120.5,
    }),
    table(6),
  ]
  // A tile of the plan that nobody knows any more is told there.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Of the hall only what fits into the window is drawn.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(2000)
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(2000)
  // The last part of the path picks the answer; a request without one gets an empty object.
  vi.stubGlobal('fetch', async (path: string) =>
    Response.json(answers[path.split('/').at(-1)!]?.() ?? {}),
  )
})
afterEach(() => {
  page.unmount()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function open(departmentId = 1) {
  createApp({}).use(createStores())
  // The server's times are UTC: with this zone 10:05 shows as 13:05, whatever zone the machine
  // has.
  setDisplayZone('Europe/Moscow')
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = [{ id: 1, slug: 'terminal_booking_view' }]
  useUserStore().setProfile({ id: 1, appointment: [{ cafeId: 1, permissions }] } as never)
  const terminal = useTerminalStore()
  terminal.setCafeId(1)
  terminal.setDepartmentId(departmentId)
  // Taken before the page is mounted, so the first drawing already has its tiles.
  terminal.takeAnswer({ data: update() as never })

  const blank = { render: () => null }
  const payment = {
    setup() {
      // Has to run in a setup, where useRoute and useRouter can inject. The route's name is read
      // just once, here.
      wayOut = useWayOut()
      return () => null
    },
  }
  const router = createAppRouter([
    { path: '/:id/:departmentId/schema', name: 'cafe-terminal-schema', component: PlanPage },
    { path: '/:id/:departmentId/tile/:tileId', name: 'cafe-terminal-tile', component: blank },
    {
      path: '/:id/:departmentId/pay/:tileId',
      name: 'cafe-terminal-precheck-tile',
      component: payment,
    },
    { path: '/:id/:departmentId/tiles', name: 'cafe-terminal-tiles', component: blank },
  ])
  await router.push(`/1/${departmentId}/schema`)
  page = mount(() => h(RouterView), { attachTo: document.body, global: { plugins: [router] } })
  await flushPromises()
  return terminal
}
const texts = () => page.findAll('.thing').map((thing) => thing.text().replace(/\s+/g, ' '))

// All icons come in one piece, which a busy machine reads for seconds.
beforeAll(() => import('@/icons/all'), 60_000)

it('shows what happens at each table, as it happens', async () => {
  const terminal = await open()
  // Table 8 has a place but no tile, so nothing is drawn for it; 7 gets its name from the
  // settings.
  expect(texts()).toEqual(['5Стол 5 2 13:05 120,50 ₽', '6Стол 6 0', '7Новый'])

  const [, untouched] = page.findAll('.thing')
  // Its pictures come a moment later.
  await vi.waitFor(() => expect(untouched!.find('svg > *').exists()).toBe(true))
  // Reports nodes that come or go within table 6. Observing starts after the pictures have
  // arrived, or their arrival would count as a redraw.
  const redrawn = vi.fn()
  new MutationObserver(redrawn).observe(untouched!.element, { subtree: true, childList: true })
  // Table 6 is a new object with the same content, so it must stay untouched. Table 5 comes
  // without numberOfCustomers, hence its 0.
  tiles = [table(5, { status: 'prepay', openedAt: '2027-01-01 10:05:00', amount: 99 }), table(6)]
  terminal.takeAnswer({ data: update() as never })
  await flushPromises()
  expect(texts()[0]).toBe('5Стол 5 0 13:05 99,00 ₽Пречек')
  expect(page.findAll('.thing')[1]!.element).toBe(untouched!.element)
  expect(redrawn).not.toHaveBeenCalled()
})

// Tables 9 and 10 have no place on the plan. Where there is a tile view, only the busy 9 is listed
// beside the plan; without that view both are, and without a drawing all three.
it.each([
  { views: ['schema', 'tile'], isDrawn: true, shown: ['Стол 9'] },
  { views: ['schema', 'calendar'], isDrawn: true, shown: ['Стол 9', 'Стол 10'] },
  { views: ['schema'], isDrawn: false, shown: ['Стол 5', 'Стол 9', 'Стол 10'] },
])('leaves no table out of reach in a hall with $views', async ({ views, isDrawn, shown }) => {
  halls = [{ id: 1, views, isDrawn }]
  tiles = [table(5), table(9, { status: 'busy' }), table(10)]
  await open()
  expect(page.findAll('.tile__title').map((title) => title.text())).toEqual(shown)
})

it('leads to the sale, the payment, or nowhere for a table that the terminal lacks', async () => {
  tiles = [table(5, { status: 'prepay' }), table(6)]
  const routeAfter = async (index: number) => {
    // Each click needs a newly opened plan, because the click before may have led away from it.
    await open()
    await page.findAll('.thing')[index]!.trigger('click')
    await flushPromises()
    const { path } = appRouter().currentRoute.value
    page.unmount()
    return path
  }
  expect(await routeAfter(0)).toBe('/1/1/pay/5')
  expect(await routeAfter(1)).toBe('/1/1/tile/6')
  // Table 7 is known from the settings alone, so a click on it stays on the plan.
  expect(await routeAfter(2)).toBe('/1/1/schema')
})

it.each([
  { first: 'schema', path: '/1/1/schema' },
  { first: 'tile', path: '/1/1/tiles' },
])('is where the last payment ends if the hall opens on its $first', async ({ first, path }) => {
  halls = [{ id: 1, first }]
  tiles = [table(5, { status: 'prepay' })]
  await open()
  await page.find('.thing').trigger('click')
  await flushPromises()
  // The update brings no receipts, so goOn finds none with a tile and lets departmentViewDefault
  // decide.
  await wayOut.goOn()
  expect(appRouter().currentRoute.value.path).toBe(path)
})

it.each([
  { current: 4, before: 2, after: 1 },
  { current: 1, before: 4, after: 2 },
  // Drawn, but not one of the views: it counts as the first.
  { current: 3, before: 4, after: 2 },
  { current: 5, before: 4, after: 2 },
])('steps from hall $current to its neighbours in a ring', async ({ current, before, after }) => {
  // Hall 3 lacks the schema view and hall 5 a drawing, which leaves the ring 1, 2, 4. After 4
  // comes 1 again; 3 and 5 count as 1, whose neighbours are 4 and 2.
  halls = [{ id: 1 }, { id: 2 }, { id: 3, views: ['tile'] }, { id: 4 }, { id: 5, isDrawn: false }]
  await open(current)
  const links = page.findAll('nav a')
  // Only the numbers of a link stay, so /1/4/schema becomes "1 4", cafe and hall. The outer links
  // are the steps back and forward.
  expect(links.map((link) => link.attributes('href')?.replace(/\D+/g, ' ').trim())).toEqual([
    `1 ${before}`,
    '1 1',
    '1 2',
    '1 4',
    `1 ${after}`,
  ])
  expect(page.text().includes('У отдела пока нет схемы зала')).toBe(current === 5)
})

it('marks tiles that are booked for tonight, those to be confirmed before all', () => {
  const now = Date.UTC(2027, 0, 1, 12)
  const booking = (tileId: number, status: number, times = {}) =>
    makeBooking({ tileId, status, reservationDate: '2027-01-01 13:00:00', name: 'Анна', ...times })
  const guest = makeCustomer({ tileId: 6, fio: 'Анна', customerStartedAt: '2027-01-01 11:50:00' })
  const bookings = [
    booking(1, 1),
    booking(1, 0),
    booking(1, 1),
    booking(2, 1),
    booking(3, 2),
    booking(4, 0, { reservationDate: '2027-01-01 10:00:00', endDate: '2027-01-01 11:00:00' }),
    booking(5, 1, { reservationDate: '2027-01-02 18:00:00' }),
    // Its guests have come a little early.
    booking(6, 1),
  ]
  // Tile 1 is confirmed, then unconfirmed, and its third booking can't turn it back. Status 2
  // marks nothing on 3, the booking of 4 ended at 11:00, that of 5 is for the next day, and the
  // guest of 6 has sat there since 11:50.
  expect([...bookingMarks(awaited(bookings, [guest], now))]).toEqual([
    [1, 'unconfirmed'],
    [2, 'confirmed'],
  ])
})
