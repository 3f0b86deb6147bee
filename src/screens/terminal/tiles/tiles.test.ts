/*
 * Mounts the floor and tile pages with real stores and a real router, while the tests play the
 * server by hand. A request to the stubbed `fetch` stays open in `calls` until a test answers it,
 * so the test can check what was sent, press on meanwhile, or change the floor first. Answers are
 * built from `tiles` and `customers` at the moment they are given. `beforeEach` resets this shared
 * state, so a test that wants another floor sets it before `open`, which fills the stores, goes to
 * the address and mounts.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { RouterView } from 'vue-router'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { setDisplayZone } from '@/core/format/zone'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { createStores } from '@/core/stores'
import { makeMenuFolder, makeMenuPosition } from '@/domain/menu/priceList'
import { useTerminalStore } from '@/domain/terminal/store'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import TilePage from './TilePage.vue'
import TilesPage from './TilesPage.vue'
import { useTileTabs } from './useTileTabs'

/**
 * A request that waits for its test: `answer()` resolves it with the present floor, any status but
 * 200 with an error message instead.
 */
interface Call {
  path: string
  body: Record<string, unknown>
  answer(status?: number): void
}

let page: VueWrapper
let calls: Call[]
/** What the server knows of the tiles. */
let tiles: Record<string, unknown>[]
let customers: Record<string, unknown>[]

/**
 * A function and not a constant, because `tiles` and `customers` change during a test. Ids below
 * 10 stand in department 1, the others in department 2, so table 12 is in the second one.
 */
const update = () => ({
  receipts: [{ id: 70, tileId: 5, customerUid: ['anna'], saleId: [1] }],
  customers,
  department: [
    { id: 1, name: 'Зал', tiles: tiles.filter(({ id }) => Number(id) < 10) },
    { id: 2, name: 'Бар', tiles: tiles.filter(({ id }) => Number(id) >= 10) },
  ],
  sales: [{ id: 1, tileId: 5, receiptId: 70, quantity: 1, amount: 120.5, mergedWithQuantity: [] }],
})
const table = (id: number, rest = {}) => ({
  id,
  tileTypeId: 'table',
  value: `Стол ${id}`,
  status: 'busy',
  ...rest,
})
/**
 * Matched by the end of the path and kept in the order of sending, so `[0]` is the first such
 * request and `.at(-1)` the newest.
 */
const sent = (path: string) => calls.filter((call) => call.path.endsWith(path))

beforeEach(() => {
  calls = []
  tiles = [table(5), table(6, { status: 'free' }), table(12)]
  customers = [{ uid: 'anna', tileId: 5, receiptId: [70], coupons: [] }]
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', (path: string, { body }: { body?: string }) => {
    return new Promise((resolve) => {
      // `update()` runs here and not when the request is made: a test may send, then change
      // `tiles`, then answer with the changed floor.
      const answer = (status = 200) =>
        resolve(
          new Response(
            JSON.stringify(status === 200 ? update() : { error: { message: 'Чек уже в расчёте' } }),
            { status },
          ),
        )
      calls.push({ path, body: JSON.parse(body ?? '{}'), answer })
    })
  })
})
// The page goes first, while the stubs it runs on are still in place. Some tests end with fake
// timers on, so the real ones are brought back here.
afterEach(() => {
  page.unmount()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * `path` begins with the department, whose id has to be a single digit because `path[0]` is read
 * as that id. The cafe is 1 throughout: '1/tile/5' becomes '/1/1/tile/5'.
 */
async function open(
  path: string,
  { width = 1440, slugs = ['terminal_operation_price_add'], platform = 'web' } = {},
) {
  // The stores are installed before the first one is used. The mounted page gets just the router
  // as a plugin and works on these same stores, which is why tests can change them from outside.
  createApp({}).use(createStores())
  useDeviceStore().setWidth(width)
  useDeviceStore().platform = platform
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = slugs.map((slug, id) => ({ id, slug }))
  useUserStore().setProfile({ id: 1, appointment: [{ cafeId: 1, permissions }] } as never)

  const terminal = useTerminalStore()
  terminal.setCafeId(1)
  terminal.setDepartmentId(Number(path[0]))
  terminal.menuFolder = [
    makeMenuFolder({ id: 2, folderName: 'Напитки', departmentId: [2] }),
    makeMenuFolder({ id: 3, folderName: 'Чай', parentFolderId: 2, departmentId: [2] }),
  ]
  const position = { priceTypeId: 1 as const, price: 100, departmentId: [2] }
  terminal.menuPosition = [
    makeMenuPosition({ ...position, id: 101, positionName: 'Вода', parentFolderId: 2 }),
    makeMenuPosition({
      ...position,
      id: 102,
      positionName: 'Чай (чёрный)',
      parentFolderId: 3,
      barcode: [{ value: '2000000000015' }] as never,
      departmentAmount: [{ departmentId: 1, amount: 2.346 }],
    }),
    makeMenuPosition({ ...position, id: 2, positionName: 'Торт', canChangeQuantity: true }),
  ]
  // The floor has to be known before the page is set up: without departments `useTileArrival`
  // doesn't lead anywhere, and the tests of redirects would see the address unchanged.
  terminal.takeAnswer({ data: update() as never })

  const blank = { render: () => null }
  const inDepartment = '/:id/:departmentId/'
  const router = createAppRouter([
    { path: inDepartment + 'tiles', name: 'cafe-terminal-tiles', component: TilesPage },
    { path: inDepartment + 'tile/:tileId', name: 'cafe-terminal-tile', component: TilePage },
    { path: inDepartment + 'pay/:tileId', name: 'cafe-terminal-precheck-tile', component: blank },
  ])
  // The navigation is finished before mounting, since the tile id is read from the route once,
  // during setup.
  await router.push(`/1/${path}`)
  const places = ['navbar-center', 'navbar-right', 'modalbox', 'filters-sidebar-detail']
  const frame = () => [h(RouterView), ...places.map((name) => h(PortalTarget, { name }))]
  const stubs = { ReceiptsPanel: true, BraceletDialog: true }
  // A refusal is the request layer's to show.
  const config = { errorHandler: () => {} }
  // Attached to the document because focus, and events that bubble up to `window`, need it. The
  // portal targets are mounted in the same frame, so `page` also finds what is shown in them.
  page = mount(frame, { attachTo: document.body, global: { plugins: [router], stubs, config } })
  await flushPromises()
  return terminal
}

const address = () => appRouter().currentRoute.value.fullPath
const names = () => page.findAll('.price__name').map((name) => name.text())

/**
 * The whole text has to match, so '%' finds the button that opens the shares and not '50%'. A
 * missing button makes the test fail here.
 */
async function press(name: string) {
  await page
    .findAll('button')
    .find((button) => button.text() === name)!
    .trigger('click')
  await flushPromises()
}

/**
 * The clock is faked before typing, so that a search delayed by up to 500 ms starts on it and is
 * over at once.
 */
async function search(text: string) {
  vi.useFakeTimers()
  await page.get('.search input').setValue(text)
  vi.advanceTimersByTime(500)
  vi.useRealTimers()
  await flushPromises()
}

describe('a tile opens', () => {
  // The third column replaces the floor, an empty one keeps the default. Table 12 is asked for in
  // department 1 but stands in 2, so the address changes its department; table 9 exists nowhere
  // and leads to the list. The query has to survive the way to the pre-check.
  it.each([
    ['itself', '1/tile/5?a=1', [], '/1/1/tile/5?a=1'],
    ['at its pre-check', '1/tile/5?a=1', [table(5, { status: 'prepay' })], '/1/1/pay/5?a=1'],
    ['in its department', '1/tile/12', [table(5), table(12)], '/1/2/tile/12'],
    ['nowhere', '1/tile/9', [], '/1/1/tiles'],
  ])('%s', async (_, path, known, place) => {
    if (known.length) tiles = known
    await open(path)
    expect(address()).toBe(place)
  })

  it('at its pre-check as soon as an answer tells of the payment', async () => {
    await open('1/tile/5')
    tiles = [table(5, { status: 'prepay' })]
    // This is the request that `useTileArrival` sends during setup. Its answer changes what the
    // terminal sells, which makes the watcher look at the tile's status again.
    sent('/receipts')[0]!.answer()
    await flushPromises()
    expect(address()).toBe('/1/1/pay/5')
  })
})

describe('the price list', () => {
  beforeEach(() => open('1/tile/5'))

  it('shows one folder, and finds positions of all folders by name or whole barcode', async () => {
    expect(names()).toEqual(['Напитки', 'Торт'])
    await press('Напитки')
    expect(names()).toEqual(['Чай', 'Вода'])
    expect(page.get('.crumbs').text()).toBe('Прайс/Напитки')
    // The open bracket has to be taken literally, and the case ignored. Folder 'Чай' isn't among
    // the results, and the search reaches its position although 'Напитки' is the open folder.
    await search('чай (')
    expect(names()).toEqual(['Чай (чёрный)'])
    await search('2000000000015')
    expect(names()).toEqual(['Чай (чёрный)'])
    // The first six digits of a barcode of thirteen find nothing. Clearing the search then returns
    // to the folder that was open before it.
    await search('200000')
    expect(names()).toEqual([])
    await search('')
    expect(names()).toEqual(['Чай', 'Вода'])
  })

  it('sells what is pressed meanwhile as well, and follows the tile after a refusal', async () => {
    await press('Торт')
    await press('Торт')
    await press('Торт')
    // The first press is sent at once; the other two wait for its answer and then go out together
    // as one request with quantity 2.
    expect(sent('/menu/add')).toHaveLength(1)
    const sale = { tileId: 5, receiptId: 70, customerUid: 'anna', menuId: 2 }
    expect(sent('/menu/add')[0]!.body).toEqual({ ...sale, quantity: 1, quantityInPercent: 100 })
    sent('/menu/add')[0]!.answer()
    await flushPromises()
    expect(sent('/menu/add')[1]!.body).toEqual({ ...sale, quantity: 2, quantityInPercent: 100 })
    sent('/menu/add')[1]!.answer(409)
    await flushPromises()
    // Another terminal has sent the tile into payment.
    tiles = [table(5, { status: 'prepay' })]
    sent('/receipts').at(-1)!.answer()
    await flushPromises()
    expect(address()).toBe('/1/1/pay/5')
  })

  it('lets a scanner type the next code over the last one', async () => {
    await search('2000000000015')
    const input = page.get<HTMLInputElement>('.search input')
    await input.trigger('keydown', { key: 'Enter' })
    // Enter selects all 13 characters, so the next code replaces them instead of being appended.
    expect([input.element.selectionStart, input.element.selectionEnd]).toEqual([0, 13])
  })
})

it('the camera finds a position by its barcode', async () => {
  const scan = { text: '2000000000015', cancelled: false }
  vi.stubGlobal('phoneShell', { scanBarcode: async () => scan })
  await open('1/tile/5?tab=price-list', { platform: 'phone', width: 390 })
  vi.useFakeTimers()
  await page.get('[title="Отсканируйте QR-code"]').trigger('click')
  // The async form also lets promises settle between timers: the scan has to resolve before its
  // text can be searched for.
  await vi.advanceTimersByTimeAsync(500)
  expect(names()).toEqual(['Чай (чёрный)'])
})

describe('a position that can be sold in part', () => {
  const sold = () => sent('/menu/add').map(({ body }) => body.quantityInPercent)

  // Goes over all requests so far. Answering one a second time changes nothing, as its promise is
  // already settled.
  async function answerAll() {
    for (const call of calls) call.answer()
    await flushPromises()
  }

  it('is sold whole by a tap, and in part from its list', async () => {
    await open('1/tile/5')
    await answerAll()
    await press('Торт')
    await answerAll()
    // Done twice to show that the shares can be opened again after a sale: the expected list is
    // [100, 50] after the first round and [100, 50, 50] after the second.
    for (const time of [1, 2]) {
      await press('%')
      await press('50%')
      await answerAll()
      expect(sold()).toEqual([100, 50, 50].slice(0, time + 1))
    }
  })

  it('asks for the share on a phone, and tells that it was sold', async () => {
    await open('1/tile/5?tab=price-list', { width: 390 })
    await answerAll()
    vi.useFakeTimers()
    await press('Торт')
    // Whoever sells on at once means the position that lay there.
    await press('10%')
    expect(sold()).toEqual([])
    // On the faked clock no time passes between the two earlier presses, so the first '10%' is
    // ignored; after 600 ms the same press sells.
    await vi.advanceTimersByTimeAsync(600)
    await press('10%')
    vi.useRealTimers()
    expect(useDeviceStore().notifications).toEqual([])
    await answerAll()
    expect(sold()).toEqual([10])
    expect(useDeviceStore().notifications).toMatchObject([{ text: 'Позиция добавлена' }])
  })

  it('is not one whose price runs with the time', async () => {
    const terminal = await open('1/tile/5')
    // The cake keeps `canChangeQuantity`, so the missing '%' is due to its price type alone.
    terminal.menuPosition = [{ ...terminal.menuPosition[2]!, priceTypeId: 2 }]
    await flushPromises()
    const card = page.get('.price:not(.price_folder)')
    expect(card.text()).not.toMatch(/%|₽/)
  })

  it('is only looked at without the right to sell', async () => {
    await open('1/tile/5', { slugs: ['terminal_operation_price_stock_amount'] })
    await press('Торт')
    // The one request is that of the arrival, so the press has sold nothing. The cake has no
    // amount for the department and shows a dash; the tea's 2.346 is rounded to 2,35.
    expect(calls.map(({ path }) => path)).toEqual(['/api/cafe/1/terminal/receipts'])
    expect(page.get('.price:not(.price_folder)').text()).not.toContain('%')
    expect(page.get('.price__state').text()).toBe('- шт.')
    await search('чёрный')
    expect(page.get('.price__state').text()).toBe('2,35 шт.')
  })
})

it('the floor shows since when a tile is busy, by the clocks of the cafe', async () => {
  setDisplayZone('Europe/Moscow')
  const openedAt = '2027-03-05 09:05:00'
  tiles = [
    table(5, { openedAt, amount: 1250, numberOfCustomers: 3, tileNumber: 40 }),
    table(6, { status: 'free', seatsAmount: 4 }),
    table(7, { openedAt, status: 'prepay', amount: 80.5 }),
  ]
  await open('1/tiles')
  const cards = page.findAll('a.tile').map((tile) => [
    tile.attributes('href'),
    tile
      .findAll('.tile__people, .tile__since, .tile__sum, .tile__number')
      .map((part) => part.text().replaceAll('\u00a0', ' '))
      .join(' | '),
  ])
  // 09:05 is read as UTC and shown as 12:05 in Moscow. The last number is the place in the list,
  // not `tileNumber` 40. Table 6 is free and shows neither time nor sum, and table 7, in payment,
  // links to its pre-check.
  expect(cards).toEqual([
    ['#/1/1/tile/5', '3 | 12:05 | 1 250,00 ₽ | 1'],
    ['#/1/1/tile/6', '0 | 2'],
    ['#/1/1/pay/7', '0 | 12:05 · Пречек | 80,50 ₽ | 3'],
  ])
})

describe('a bracelet read on the tile screen', () => {
  const nfc = 'terminal_operation_customer_identification_nfc'
  const customer = (uid: string, rest = {}) => ({ uid, tileId: 5, coupons: [], ...rest })

  // B1 is worn by a guest with a client, B2 by one without, B3 by nobody. Only B3 may be offered,
  // and then the guest who takes it, client 4, is opened.
  it.each([
    ['of a client searches for him', 'B1', [nfc], { view: 'LIST', search: 'B1' }, []],
    ['of somebody unknown does nothing', 'B2', [nfc], { view: 'LIST', search: '' }, []],
    ['that is free is offered to a guest', 'B3', [nfc], { view: 'DETAIL', clientId: 4 }, ['B3']],
    ['that is free does nothing without the right', 'B3', [], { view: 'LIST', search: '' }, []],
  ])('%s', async (_, uid, slugs, clients, offered) => {
    const terminal = await open('1/tiles', { slugs })
    terminal.customers = [
      customer('anna', { clientId: 3, nfcUid: 'B1' }),
      customer('ben', { nfcUid: 'B2' }),
      customer('cleo', { clientId: 4 }),
    ] as never
    const attachBracelet = vi.fn(async () => terminal.customers[2])
    let tabs: ReturnType<typeof useTileTabs>
    // The composable needs a component's setup for its route and bus. It runs beside the floor
    // page, so no tile page answers the same bracelet.
    const screen = defineComponent(() => {
      tabs = useTileTabs({ tileId: 5, hasLeft: () => false, attachBracelet })
      return () => null
    })
    const own = mount(screen, { global: { plugins: [appRouter()] } })
    bus.emit('NFC_CARD_INSERTED', { uid })
    await flushPromises()
    expect(tabs!.clients).toMatchObject(clients)
    expect(attachBracelet.mock.calls.flat()).toEqual(offered)
    // It isn't part of `page`, so `afterEach` wouldn't take it down.
    own.unmount()
  })

  it('has its wearer order and pay on his own receipt, and nobody else named', async () => {
    const worn = (uid: string, receiptId: number) =>
      customer(uid, { nfcUid: uid, receiptId: [receiptId] })
    customers = [worn('anna', 70), worn('ben', 71)]
    await open('1/tile/5', { slugs: ['terminal_operation_price_add', nfc] })
    // Ben is read twice to show that a second reading doesn't switch him off. Each sale is
    // answered before the next bracelet, so none waits behind another.
    for (const uid of ['ben', 'ben', 'anna']) {
      bus.emit('NFC_CARD_INSERTED', { uid })
      await press('Торт')
      sent('/menu/add').at(-1)!.answer()
      await flushPromises()
    }
    expect(sent('/menu/add').map(({ body }) => [body.customerUid, body.receiptId])).toEqual([
      ['ben', 71],
      ['ben', 71],
      ['anna', 70],
    ])
    const { selectedCustomers, payingCustomers } = useTerminalStore()
    expect([selectedCustomers, payingCustomers]).toEqual([[], ['anna']])
  })
})
