/*
 * Mounts `FloorClients`, or a bare component around `useTileSales`, over a stubbed fetch, and
 * judges it by the requests in `calls`, the emitted events and the form hold. The stub and the
 * fake timers are in place before `prepare` fills the stores, and `open` then mounts the page and
 * lets its first search go out. Because the clock is fake, a test has to advance it past a delay
 * before it reads `calls`. The fixtures belong together: client 3 already sits at tile 5 as anna,
 * client 4 sits nowhere.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { answerQuestions } from '@/core/ask'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { isFormHeld } from '@/core/router/leaving'
import { createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { createStores } from '@/core/stores'
import { useTerminalStore } from '@/domain/terminal/store'
import { useTileSales } from '../tiles/useTileSales'
import FloorClients from './FloorClients.vue'

let page: VueWrapper
/**
 * In the order of sending. The default stub fills it, so a test that puts in its own fetch has to
 * record what it answers itself.
 */
let calls: { path: string; body: Record<string, unknown> }[]

/**
 * The list is answered with both whatever the query says, so the search tests look at the request
 * and not at the rows.
 */
const clients = [
  { id: 3, firstName: 'Анна', lastName: 'Белова', deposit: [] },
  { id: 4, firstName: 'Борис', lastName: 'Гусев', deposit: [] },
]
/**
 * Also the answer to any path without one of its own. Of the two guests, anna has a client and a
 * bracelet, while "nobody" has neither.
 */
const floor = {
  receipts: [],
  customers: [
    { uid: 'anna', clientId: 3, tileId: 5, nfcUid: 'B1', fio: 'Белова Анна', coupons: [] },
    { uid: 'nobody', clientId: null, tileId: 5, fio: 'Клиент', coupons: [] },
  ],
  department: [{ id: 1, name: 'Зал', tiles: [{ id: 5, tileTypeId: 'table', tileNumber: 5 }] }],
  sales: [],
}
const sent = (path: string) => calls.filter((call) => call.path.endsWith(path))
const allRights = [
  'terminal_operation_client_add',
  'terminal_operation_customer_move',
  'terminal_tab_clients_view',
  'terminal_tab_clients_create',
  'terminal_tab_clients_update_delete',
]

beforeEach(async () => {
  calls = []
  vi.useFakeTimers()
  // A request without a body is recorded with an empty object, so reading a field of it gives
  // undefined instead of throwing.
  vi.stubGlobal('fetch', async (path: string, { body }: { body?: string }) => {
    calls.push({ path, body: JSON.parse(body ?? '{}') })
    const [anna] = clients
    const answers: Record<string, unknown> = {
      'client/list': clients,
      'client/cohort': [],
      'client/3': { client: anna },
      'client/add': { insertData: { ...anna, lastName: 'Соснова' } },
      '3/booking': [],
    }
    // The last two pieces of the path choose the answer: ".../customer/client/cohort" becomes
    // "client/cohort" and gets an empty list.
    const name = path.split('/').slice(-2).join('/')
    return new Response(JSON.stringify(answers[name] ?? floor))
  })
})
afterEach(() => {
  // The page goes first, while its timers and its fetch are still the stubbed ones.
  page?.unmount()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * The order matters: the stores have to be installed before any of them is used, and the cafe is
 * set before its floor is taken. The rights are given for cafe 1, the same one that the terminal
 * and the route name; other slugs take rights away.
 */
async function prepare(slugs = allRights) {
  createApp({}).use(createStores())
  useDeviceStore().setWidth(1440)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = slugs.map((slug, id) => ({ id, slug }))
  useUserStore().setProfile({ id: 1, appointment: [{ cafeId: 1, permissions }] } as never)
  const terminal = useTerminalStore()
  terminal.setCafeId(1)
  // A copy, since the fixture is shared by all tests and a change made in the store would
  // otherwise reach the next one.
  terminal.takeAnswer({ data: structuredClone(floor) as never })
  const router = createAppRouter([{ path: '/cafe/:id', name: 'tile', component: FloorClients }])
  await router.push('/cafe/1')
  return { terminal, router }
}

async function open(props: object = {}, slugs?: string[]) {
  const { router } = await prepare(slugs)
  page = mount(FloorClients, {
    props: { tileId: 5, ...props },
    attachTo: document.body,
    global: { plugins: [router] },
  })
  await vi.advanceTimersByTimeAsync(600)
  await flushPromises()
}
const row = (name: string) => page.findAll('.table__row').find((one) => one.text().includes(name))!

describe('the list of clients', () => {
  it('looks for a read bracelet where bracelets stand, until somebody types', async () => {
    await open()
    // 3 is the client id of anna, who sits at this tile; the other guest has none to give.
    // `toMatchObject` ignores further keys of the body, but an array has to match whole, so the
    // lists of types below also prove what is absent.
    expect(sent('client/list').at(-1)!.body).toMatchObject({ query: '', extend: [3] })
    bus.emit('CLIENT_SEARCH', 'B1')
    await vi.advanceTimersByTimeAsync(600)
    const byBracelet = { query: 'B1', type: ['fio', 'phone', 'nfc'], extend: [] }
    expect(sent('client/list').at(-1)!.body).toMatchObject(byBracelet)
    // Typing over the bracelet's number drops "nfc" from the types again.
    await page.get('.search input').setValue('Гус')
    await vi.advanceTimersByTimeAsync(600)
    expect(sent('client/list').at(-1)!.body).toMatchObject({ type: ['fio', 'phone'] })
  })

  it('looks for a card that a typing scanner reads, which ends with Enter', async () => {
    await open()
    await page.get('.search input').setValue('2900000471108')
    // Enter follows with no time passing in between, as from a scanner; it is what adds "qr" and
    // "cardNumber" to the types.
    await page.get('.search input').trigger('keydown', { key: 'Enter' })
    await vi.advanceTimersByTimeAsync(600)
    const type = ['fio', 'phone', 'qr', 'cardNumber']
    expect(sent('client/list').at(-1)!.body).toMatchObject({ query: '2900000471108', type })
  })

  // Each row gives the title, the client pressed, extra props, the rights and the expected events.
  // `[[4]]` reads as one event with the single argument 4; a client is seated by his id, a guest
  // is moved by his uid.
  it.each([
    ['seats whoever is not in, once', 'Гусев', {}, allRights, { addCustomer: [[4]] }],
    ['moves whoever is in', 'Белова', {}, allRights, { customerRelocate: [['anna']] }],
    ['does nothing without the right', 'Гусев', {}, ['terminal_tab_clients_view'], {}],
    ['opens a client where nobody can be seated', 'Гусев', { disableAdd: true }, allRights, {}],
  ])('%s', async (_, name, props, slugs, expected) => {
    await open(props, slugs)
    // The fake clock stands still between the three presses, so they fall within one moment and
    // may give one event at most.
    for (let press = 0; press < 3; press++) await row(name).trigger('click')
    await vi.advanceTimersByTimeAsync(300)
    const { addCustomer, customerRelocate } = page.emitted()
    // `toEqual` takes an undefined key for a missing one, so `{}` means that neither event was
    // emitted.
    expect({ addCustomer, customerRelocate }).toEqual(expected)
    expect(page.emitted('update:view')?.[0]).toEqual('disableAdd' in props ? ['DETAIL'] : undefined)
  })
})

describe('a half-typed client', () => {
  // Answers each question with a no, so whoever is asked about leaving stays. Its count is not
  // reset between tests, so a later test that counts has to clear it first.
  const asked = vi.fn(async () => false)
  answerQuestions(asked)
  // The text on the page is lowercased before it is compared, so names are passed in lower case.
  async function press(text: string) {
    await page
      .findAll('button, a')
      .find((button) => button.text().toLowerCase() === text)!
      .trigger('click')
    // A second press within a moment counts as a slip of the finger; a lost answer is looked for.
    await vi.advanceTimersByTimeAsync(3000)
  }

  it('holds his place, and a change is saved over the newest record', async () => {
    await open({ view: 'DETAIL', clientId: 3 })
    await press('редактировать карточку')
    // Opening the form for editing holds nothing yet; the first change does.
    expect(isFormHeld()).toBe(false)
    await page.get('.client-form input[type="text"]').setValue('Соснова')
    expect(isFormHeld()).toBe(true)
    await press('клиенты')
    // One question was asked and refused, so the view did not change.
    expect([asked.mock.calls.length, page.emitted('update:view')]).toEqual([1, undefined])
    await press('сохранить')
    const saved = { id: 3, lastName: 'Соснова' }
    expect(sent('client/add').map(({ body }) => body)).toMatchObject([saved])
    expect(page.emitted('update:view')).toEqual([['LIST']])
  })

  // The server stores a new client but its answer is lost. The first save sends the one request
  // without an id; the second finds the stored record and sends no other; the third saves the
  // later comment under id 9.
  it('who turns out to be stored goes on as himself, with what was typed since', async () => {
    const made = { id: 9, firstName: 'Вера', phone: null, numberOfVisits: 0, deposit: [] }
    let isDown = false
    let base = [clients[0]!] as object[]
    // The stub from `beforeEach`, which records what it is given. The branch for a new client does
    // not pass through it and therefore pushes to `calls` itself.
    const answerAsBefore = fetch
    vi.stubGlobal('fetch', async (path: string, init: { body?: string }) => {
      if (isDown) throw new TypeError('Failed to fetch')
      if (path.endsWith('/client/list')) return new Response(JSON.stringify(base))
      if (path.endsWith('/client/9')) return new Response(JSON.stringify({ client: made }))
      // The form for a new client opens with id 0, and a missing id counts as new too.
      const isNew = path.endsWith('/client/add') && !JSON.parse(init.body!).id
      if (!isNew) return answerAsBefore(path, init as RequestInit)
      calls.push({ path, body: JSON.parse(init.body!) })
      // Stored first, then cut off: from here on every request fails until the test sets `isDown`
      // back.
      base = [...base, made]
      isDown = true
      throw new TypeError('Failed to fetch')
    })
    // The test plays the parent: it hands an emitted client id back as a prop, which lets the form
    // go on as client 9.
    await open({
      view: 'DETAIL',
      clientId: 0,
      'onUpdate:clientId': (clientId: number) => page.setProps({ clientId }),
    })
    const [, firstName] = page.findAll('.client-form input[type="text"]')
    await firstName!.setValue('Вера')
    await press('сохранить')
    await page.get('.client-form textarea').setValue('У окна')
    isDown = false
    await press('сохранить')
    expect(sent('client/add')).toHaveLength(1)
    await press('сохранить')
    expect(sent('client/add').at(-1)!.body).toMatchObject({ id: 9, comment: 'У окна' })
    expect(sent('client/add')).toHaveLength(2)
  })
})

/** The tile's sales without their page. */
async function openSales(selected?: string) {
  const { terminal } = await prepare()
  const customer = terminal.customers.find((one) => one.uid === selected)
  if (customer) terminal.selectCustomerCard({ customer, viewUid: 'card', receiptId: null })
  // Filled during setup, which `mount` runs at once, so it is set by the time it is returned. The
  // component exists just to give the composable a setup to run in.
  let sales: ReturnType<typeof useTileSales>
  page = mount(defineComponent(() => ((sales = useTileSales(5)), () => h('i'))))
  return sales!
}

// The same pick of client 4 takes two paths: a guest with no client id is identified as him, while
// anna already is client 3, so a new guest is added.
it.each([
  ['without a client becomes the one picked', 'nobody', 'customer/identification'],
  ['with a client keeps him, and another one sits down', 'anna', 'customer/add'],
])('a selected guest %s', async (_, uid, path) => {
  const { addCustomer } = await openSales(uid)
  await addCustomer(4)
  expect(calls.map((call) => call.path)).toEqual([`/api/cafe/1/terminal/${path}`])
  expect(calls[0]!.body).toMatchObject({ clientId: 4 })
})

it('three clients pressed while the server still takes in the first are three guests', async () => {
  const { addCustomer } = await openSales('nobody')
  // None of the calls waits for another. The first identifies "nobody" as client 4, the repeated 4
  // sends nothing, and 6 and 7 have to be added although the first answer is still out.
  await Promise.all([addCustomer(4), addCustomer(4), addCustomer(6), addCustomer(7)])
  const seated = calls.map(({ path, body }) => [path.split('/').pop(), body.clientId])
  expect(seated).toEqual([
    ['identification', 4],
    ['add', 6],
    ['add', 7],
  ])
})
