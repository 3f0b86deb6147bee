/*
 * Drives the terminal through its real routes, stores, frames and home page, with blank screens on
 * the floor. Server, bracelet reader and booking channel are faked: a test sets `answers` by path,
 * calls `open` to mount the application at an address, then presses buttons by their text. It
 * checks the address, the notices, the page text and `calls`, the requests that change something.
 * `beforeEach` renews the answers, so a test must alter them before the step that reads them.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { RouterView, type RouteRecordRaw } from 'vue-router'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { makeCafe } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import type { BookingChannelEvent } from '@/domain/terminal/bookings/bookingChannel'
import type { TerminalShiftUser } from '@/domain/terminal/snapshot'
import { useTerminalStore } from '@/domain/terminal/store'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import ShiftReport from '@/screens/shared/shifts/ShiftReport.vue'
import { terminalRoutes } from './routes'

/**
 * Calls of `vi.mock` are lifted above the imports, so the object that their factories write to has
 * to be lifted as well. It keeps the handlers which the application registers, and a test calls
 * them as the device or the server would.
 */
const venue = vi.hoisted(() => ({
  read: undefined as ((data: { uid: string }) => void) | undefined,
  publish: undefined as ((change: BookingChannelEvent) => void) | undefined,
}))
// Keeps the handler registered last; ending this subscription does nothing, so `read` outlives the
// page until the next one replaces it.
vi.mock('@/core/realtime/nfcReader', () => ({
  nfcReader: { on: (_: string, handler: typeof venue.read) => ((venue.read = handler), () => {}) },
}))
// Unsubscribing clears `publish`, which is how a test sees that the terminal has let go of the
// channel.
vi.mock('@/core/realtime/socket', () => ({
  isHeard: () => true,
  subscribeChannel: (_: string, handler: typeof venue.publish) => (
    (venue.publish = handler),
    () => (venue.publish = undefined)
  ),
}))

// Loaded here, the pages don't use up the time of the first test.
import.meta.glob('./*.vue', { eager: true })

const home = '/cafe/1/terminal'
const tiles = `${home}/departament/3/tiles`
/**
 * Shaped like a lazily imported module, so that it can take the place of any route's component.
 */
const blank = async () => ({ default: { render: () => null } })
let page: VueWrapper
let answers: Record<string, unknown>
let calls: string[]

/**
 * A shift that has begun and not ended, unless `given` says otherwise: `openShift: null` makes one
 * not yet begun, a `closeShift` one that is over.
 */
const shift = (id: number, userId: number, given: Partial<TerminalShiftUser> = {}) => ({
  id,
  userId,
  fio: `Сотрудник ${userId}`,
  openShift: '2027-03-05 09:00:00',
  closeShift: null,
  ...given,
})
/**
 * The state of the terminal as the server sends it, built anew with each call so that a test may
 * alter its copy. The odd ones matter: department 4 has only a list view, guest `b` sits at no
 * tile, bracelet 0C has no wearer and 0D belongs to cafe 2.
 */
const picture = () => ({
  shift: {
    shiftCafe: { id: 9, status: 'opened', start: '2027-03-05 09:00:00', end: '' },
    shiftUser: [shift(41, 1)],
    canCloseShift: true,
  },
  department: [
    { id: 3, name: 'Зал', departmentViews: ['tile', 'list'], departmentViewDefault: 'tile' },
    { id: 4, name: 'Склад', departmentViewDefault: 'list' },
    { id: 6, name: 'Ресепшн', departmentViewDefault: 'reception', allowReception: true },
    { id: 7, name: 'Второй ресепшн', allowReception: true },
  ].map((department) => ({
    ...department,
    tiles: department.id === 3 ? [{ id: 5, tileTypeId: 'table' }] : [],
  })),
  customers: [
    { uid: 'a', nfcUid: '0A', tileId: 5, departmentId: 3 },
    { uid: 'b', nfcUid: '0B', tileId: null, departmentId: 6 },
  ],
  nfc: [
    ...['0A', '0B', '0C'].map((nfcUid) => ({ nfcUid, cafeId: 1 })),
    { nfcUid: '0D', cafeId: 2 },
  ],
  cafeSettings: {},
  menu: { menuFolder: [], menuPosition: [] },
  settingsKkm: [] as object[],
  booking: [{ id: 1 }],
  receipts: [],
  sales: [],
})
/**
 * `given` is spread last, so permissions passed in replace the usual ones instead of adding to
 * them.
 */
const user = (given: object = {}) => ({
  id: 1,
  appointment: [{ cafeId: 1, permissions: slugs.map((slug, id) => ({ id, slug })), ...given }],
})
/**
 * Declared below `user`, which is fine because `user` reads it only when called, after the module
 * has run.
 */
const slugs = ['terminal', 'terminal_operation']

beforeEach(() => {
  calls = []
  answers = {
    '/api/profile': user(),
    '/api/cafe/1/terminal': picture(),
    '/api/cafe/1/terminal/receipts': picture(),
  }
  // Answers by path without its query. An `Error` becomes a 422 with its message, a promise holds
  // the request until it settles, and a path without an answer gets an empty object, which passes
  // as success.
  vi.stubGlobal('fetch', async (path: string, { method, body }: RequestInit) => {
    // Reads are left out, so that `calls` lists only what was sent to change something, as the
    // path and the body with a space between.
    if (method !== 'GET') calls.push([path, body].filter(Boolean).join(' '))
    // This path gets the same answer as the terminal, so one change in `answers` reaches both.
    const isProfile = path === '/api/cafe/1/profile'
    const answer = answers[isProfile ? '/api/cafe/1/terminal' : path.split('?')[0]!]
    if (answer instanceof Error) {
      return new Response(JSON.stringify({ error: { message: answer.message } }), { status: 422 })
    }
    // The answer is turned into text at the time of the request. A test may therefore go on
    // altering the object it has put into `answers`, and the next load sees the change.
    return new Response(JSON.stringify((await answer) ?? {}))
  })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

afterEach(() => {
  // Unmounted while `fetch` is still faked, so that nothing the page does on its way out reaches
  // the network. The page is missing if a test failed before mounting.
  page?.unmount()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** The frames and the home are real, the screens of the floor are empty. */
const withBlankScreens = (route: RouteRecordRaw): RouteRecordRaw =>
  ({
    ...route,
    ...(route.name && route.name !== 'cafe-terminal' && { component: blank }),
    ...(route.children && { children: route.children.map(withBlankScreens) }),
  }) as RouteRecordRaw

/** As the application does: a refused request has shown its notice. */
function unlessRefused(error: unknown) {
  // Anything but a refusal is thrown on, so a real error in a component still fails the test.
  if (!(error instanceof HttpFailure)) throw error
}

/**
 * Fills the stores before the first navigation, so that whatever runs on the way finds the tokens,
 * the cafe and the width of the screen. The default width is a desktop; the tests of phones pass
 * 390.
 */
async function open(path: string, width = 1440) {
  useDeviceStore().setWidth(width)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  useCafeStore().cafe = makeCafe({
    id: 1,
    cafeSettingsNfc: { isActive: true, percoIntegration: false, ipAddress: '', port: 1 },
  })
  // The home's way back leads here, so the route has to exist although its page is blank.
  const dashboard = { path: 'dashboard', name: 'cafe-dashboard', component: blank }
  const cafe = { path: '/cafe/:id', children: [withBlankScreens(terminalRoutes), dashboard] }
  const router = createAppRouter([cafe])
  await router.push(path)
  // Mounted after the navigation, so the first render already shows where a redirect has led. The
  // target of the popups stands before the view, which puts a dialog's buttons ahead of the page's
  // in the document, and `button` relies on that order. Only what is attached to the body is found
  // by `document`.
  page = mount(
    {
      components: { RouterView, PortalTarget },
      template: '<PortalTarget name="popup" multiple /><RouterView />',
    },
    {
      attachTo: document.body,
      global: { plugins: [router], config: { errorHandler: unlessRefused } },
    },
  )
  await flushPromises()
}

/**
 * Without the query; tests that care about `tab` compare `fullPath`.
 */
const path = () => appRouter().currentRoute.value.path
const notices = () => useDeviceStore().notifications.map(({ text }) => text)
/** Shown buttons by their text, else by their title; those of a dialog come first. */
const button = (name: string) =>
  [...document.querySelectorAll('button')].filter(
    (one) =>
      (one.textContent.trim() || one.title) === name && !one.closest('[style*="display: none"]'),
  )
async function press(name: string, index = 0) {
  // A missing button makes the click throw, and `waitFor` tries again until it appears. A disabled
  // one swallows the click without an error, so a press alone doesn't prove that it was enabled.
  await vi.waitFor(() => button(name)[index]!.click())
  await flushPromises()
}

test('a failed load can be tried again', async () => {
  answers['/api/cafe/1/terminal'] = new Error('Нет связи')
  await open(home)
  expect(page.text()).toContain('Нет связи')
  answers['/api/cafe/1/terminal'] = picture()
  await press('Повторить')
  expect(page.text()).toContain('Заведение открыто')
})

describe('a department is entered', () => {
  const ended = { closeShift: '2027-03-05 10:00:00' }
  // The user has id 1, so a shift of user 2 doesn't count as his. The expected place also tells
  // what else to expect: `home` means sent back, with a notice and a disabled card, while `tiles`
  // means let in without either.
  it.each([
    ['in an open shift', {}, [shift(41, 1)], tiles],
    ['by the head of the cafe', { isCeo: true }, [], tiles],
    ['not after the shift', {}, [shift(41, 1, ended)], home],
    ['not in the shift of others', {}, [shift(41, 2)], home],
  ])('%s', async (_, role, shiftUser, place) => {
    answers['/api/profile'] = user(role)
    const now = picture()
    now.shift.shiftUser = shiftUser
    answers['/api/cafe/1/terminal'] = now
    await open(tiles)
    expect(path()).toBe(place)
    expect(notices()).toEqual(place === home ? ['Откройте смену, чтобы начать работу.'] : [])
    expect(button('Зал')[0]?.disabled).toBe(place === home ? true : undefined)
  })

  // An unknown department leads home without a word, unlike a missing shift, which gets a notice.
  it('only if there is one', async () => {
    await open(`${home}/departament/99/tiles`)
    expect([path(), notices()]).toEqual([home, []])
  })

  // Department 4 offers only a list, so its card can't be pressed; department 6 opens at its
  // reception. Back then climbs one level at a time, to the home and on to the dashboard.
  it('by its card, at its own first view', async () => {
    await open(home)
    expect(button('Склад')[0]!.disabled).toBe(true)
    await press('Ресепшн')
    expect(path()).toBe(`${home}/departament/6/reception`)
    await press('Назад')
    expect(path()).toBe(home)
    await press('Назад')
    expect(path()).toBe('/cafe/1/dashboard')
  })

  it('only by those who may see one of its views', async () => {
    answers['/api/profile'] = user({ permissions: [{ id: 1, slug: 'terminal' }] })
    await open(home)
    // The tiles ask for `terminal`, which he has; the reception asks for `terminal_operation`,
    // which he lacks.
    expect(['Зал', 'Ресепшн'].map((name) => button(name)[0]!.disabled)).toEqual([false, true])
  })

  it('from a booking with the tab that it was opened from', async () => {
    const permissions = [...slugs, 'terminal_booking_update'].map((slug, id) => ({ id, slug }))
    answers['/api/profile'] = user({ permissions })
    const tile = `${home}/departament/3/tile/5`
    const query = { backUrl: `${tile}?tab=booking` }
    await open(query.backUrl)
    // `backUrl` carries a query of its own, `?tab=booking`, which must survive being a value
    // inside another query.
    await appRouter().push({ path: `${home}/departament/3/booking/new`, query })
    await press('Назад')
    expect(appRouter().currentRoute.value.fullPath).toBe(query.backUrl)
  })

  // No `backUrl` is given here, so the way back is the plain list of tiles, and the tab from the
  // earlier address must not return with it.
  it('from a table with all tables in sight, whatever tab a booking had opened', async () => {
    await open(`${tiles}?tab=booking`)
    await appRouter().push(`${home}/departament/3/tile/5`)
    await press('Назад')
    expect(appRouter().currentRoute.value.fullPath).toBe(tiles)
  })

  it('anew with every step: a shift that ended ends the work', async () => {
    await open(tiles)
    // Changed in the store alone, while the page is open. Nothing happens until the next
    // navigation, which checks the shift again and leads home.
    useTerminalStore().shift = { ...useTerminalStore().shift, shiftUser: [] }
    await appRouter().push(`${home}/departament/3/tile/5`)
    await flushPromises()
    expect(path()).toBe(home)
  })
})

describe('a bracelet', () => {
  const ask = 'Откройте карточку клиента к которому хотите привязать данный браслет'
  // Each row gives the start, the bracelet, the place it leads to (`null` for staying), whether
  // the bus passes it on, and the notices. 0D belongs to another cafe and isn't even passed on; at
  // an open tile the bracelet is passed on but nobody is led away.
  it.each([
    ['of a guest at a tile leads there', home, '0A', `${home}/departament/3/tile/5`, true, []],
    ['of one without leads to his page', tiles, '0B', `${home}/departament/6/customer/b`, true, []],
    ['that nobody wears asks for a client', home, '0C', home, true, [ask]],
    ['of another cafe does nothing', home, '0D', home, false, []],
    ['is left to the open tile', `${home}/departament/3/tile/8`, '0A', null, true, []],
  ])('%s', async (_, start, uid, place, isPassedOn, texts) => {
    await open(start)
    const passedOn = vi.fn()
    const end = bus.on('NFC_CARD_INSERTED', passedOn)
    venue.read!({ uid })
    await flushPromises()
    end()
    expect(path()).toBe(place ?? start)
    expect(passedOn.mock.calls).toEqual(isPassedOn ? [[{ uid }]] : [])
    expect(notices()).toEqual(texts)
  })
})

test('a bracelet leads to who wears it now, wherever he got it', async () => {
  await open(home)
  const customers = [{ uid: 'c', nfcUid: '0A', tileId: null, departmentId: 6 }]
  // The terminal has loaded 0A as worn by `a` at tile 5, and only this fresher answer gives it to
  // `c`. Reaching the page of `c` proves that the receipts are read again before the bracelet
  // leads anywhere.
  answers['/api/cafe/1/terminal/receipts'] = { ...picture(), customers }
  venue.read!({ uid: '0A' })
  await flushPromises()
  expect(path()).toBe(`${home}/departament/6/customer/c`)
})

test('a bracelet leads to the wearer whom the terminal knows without waiting for a slow line', async () => {
  await open(home)
  // Never settles, so only the guests already loaded can name the wearer. No time is advanced
  // either: the guest's tile must open at once.
  answers['/api/cafe/1/terminal/receipts'] = new Promise(() => {})
  venue.read!({ uid: '0A' })
  await flushPromises()
  expect(path()).toBe(`${home}/departament/3/tile/5`)
})

test('published bookings replace those of the terminal until it is left', async () => {
  await open(home)
  // The event carries the whole list that remains, here an empty one, in place of the single
  // booking loaded at first.
  venue.publish!({ event: 'delete', data: { item: 1, items: [] } })
  expect(useTerminalStore().booking).toEqual([])
  page.unmount()
  expect(venue.publish).toBeUndefined()
})

describe('the day', () => {
  it('is opened step by step', async () => {
    const now = picture()
    now.shift.shiftCafe.status = 'closed'
    now.shift.shiftUser = [shift(41, 1, { openShift: null })]
    answers['/api/cafe/1/terminal'] = now
    await open(home)
    // Nobody can begin a shift while the cafe is closed.
    expect(button('Открыть смену')).toEqual([])

    // Set before the click, so that the state read after the opening already shows the cafe open.
    now.shift.shiftCafe.status = 'opened'
    // Two clicks in a row, with no pause for a render between them: the impatient second one must
    // not send another request, as the single entry in `calls` shows.
    button('Открыть заведение')[0]!.click()
    await press('Открыть заведение')
    const body = '{"id":9,"cashierName":"","cashierInn":0,"reopen":false}'
    expect(calls).toEqual([`/api/cafe/1/shift/cafe/open ${body}`])

    now.shift.shiftUser = [shift(41, 1)]
    await press('Открыть смену')
    expect(calls.at(-1)).toBe('/api/cafe/1/shift/user/open {"id":41}')
    expect(page.text()).toContain('Сотрудник 1 на смене')
  })

  // The server refuses because the cafe is open already, and the home must then show the new state
  // instead of the one it had. Later the cafe closes while the user is in a department, and coming
  // back must read the state once more.
  it('is shown as another terminal has left it, after a refusal and on the way back', async () => {
    const now = picture()
    now.shift.shiftCafe.status = 'closed'
    answers['/api/cafe/1/terminal'] = now
    answers['/api/cafe/1/shift/cafe/open'] = new Error('Заведение уже открыто')
    await open(home)
    answers['/api/cafe/1/terminal'] = picture()
    await press('Открыть заведение')
    expect(page.text()).toContain('Заведение открыто')

    await press('Зал')
    answers['/api/cafe/1/terminal'] = now
    await press('Назад')
    expect(page.text()).toContain('Заведение закрыто')
  })

  it('still offers to end the own shift when the cafe has closed: its hours run on', async () => {
    const now = picture()
    now.shift.shiftCafe.status = 'closed'
    answers['/api/cafe/1/terminal'] = now
    await open(home)
    // The first press only asks; the second one finds the dialog's button, which has the same text
    // and comes first. One request in `calls` shows that the question itself sends nothing.
    await press('Закрыть смену')
    now.shift.shiftUser = [shift(41, 1, { closeShift: '2027-03-05 21:00:00' })]
    await press('Закрыть смену')
    expect(calls).toEqual(['/api/cafe/1/shift/user/close {"id":41}'])
    expect(button('Закрыть смену')).toEqual([])
    expect(button('Открыть смену')).toEqual([])
  })

  it('follows other terminals while the home stands open, in silence', async () => {
    // Replaced before the page opens, so that the timers it starts are the ones advanced below.
    vi.useFakeTimers()
    await open(home)
    answers['/api/cafe/1/terminal'] = new Error('Нет связи')
    // A failed read in the background leaves no notice and doesn't end the reading: the next
    // minute brings the closed cafe and the new header of the bill.
    await vi.advanceTimersByTimeAsync(60_000)
    const now = picture()
    now.shift.shiftCafe.status = 'closed'
    answers['/api/cafe/1/terminal'] = { ...now, billPreview: { billHeader: ['Новая шапка'] } }
    await vi.advanceTimersByTimeAsync(60_000)
    vi.useRealTimers()
    expect(page.text()).toContain('Заведение закрыто')
    expect(useCafeStore().billPreview.billHeader).toEqual(['Новая шапка'])
    expect(notices()).toEqual([])
  })

  it('can be opened in a cafe whose week has no working day', async () => {
    const { shift: now, ...rest } = picture()
    // Without a working day there is no `shiftCafe` to take an id from, and the request has to go
    // out all the same.
    answers['/api/cafe/1/terminal'] = { ...rest, shift: { ...now, shiftCafe: null } }
    await open(home)
    await press('Открыть заведение')
    expect(calls).toHaveLength(1)
  })

  it('is closed after a question, which stays when the server refuses', async () => {
    answers['/api/cafe/1/shift/cafe/close'] = new Error('Закройте открытые чеки')
    await open(home)
    await press('Закрыть')
    expect(calls).toEqual([])
    // The first one is the corner's.
    await press('Закрыть', 1)
    expect(calls).toEqual(['/api/cafe/1/shift/cafe/close {"id":9}'])
    expect(notices()).toEqual(['Закройте открытые чеки'])
    expect(document.querySelector('[role=dialog]')).not.toBeNull()
  })

  // Of the four shifts the last has not begun, so the head gets three buttons, for 41, 42 and 43,
  // and the one at index 2 closes 43. Others see only the button of their own shift.
  it('shows the shifts of others to the head alone, who closes the one he chose', async () => {
    const now = picture()
    now.shift.shiftUser = [
      shift(41, 1),
      shift(42, 2),
      shift(43, 3),
      shift(44, 4, { openShift: null }),
    ]
    answers['/api/cafe/1/terminal'] = now
    await open(home)
    expect(button('Закрыть смену')).toHaveLength(1)

    // The role changes in the store while the page stands open, and the buttons must follow
    // without a reload.
    useUserStore().setProfile(user({ isCeo: true }) as object)
    await flushPromises()
    expect(button('Закрыть смену')).toHaveLength(3)
    await press('Закрыть смену', 2)
    await press('Закрыть смену')
    expect(calls).toEqual(['/api/cafe/1/shift/user/close {"id":43}'])
  })
})

describe('a fiscal register', () => {
  // Made of the printer's `ipAddress` and `port` below. Answers are looked up by the full address,
  // so these have to change together.
  const register = 'http://127.0.0.1:50211/api/fiscal'
  const printer = {
    legalEntityId: 1,
    kkmFiscalId: 5,
    kkmFiscalName: 'Касса',
    ipAddress: 'http://127.0.0.1',
    port: '50211',
  }

  it('is opened, whatever an answer from before says', async () => {
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [printer, { legalEntityId: 2 }] }
    let answerLate = (_: object) => {}
    // The promise runs its function at once, so `answerLate` is the real resolver before the page
    // opens. Until a test calls it, the question about the register's state hangs.
    answers[`${register}/shift-status/5`] = new Promise((resolve) => (answerLate = resolve))
    await open(home)
    await press('Открыть смену на KKM')
    // This answer was asked for before the shift was opened and says that it is closed. It comes
    // too late to count, and the button to close the shift must stay.
    answerLate({ shiftOpened: false })
    await flushPromises()
    expect(button('Закрыть смену на KKM')).toHaveLength(1)
    expect(notices()).toEqual(['Смена на KKM успешно открыта'])
  })

  it('keeps its state when it refuses', async () => {
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [printer] }
    answers[`${register}/shift-status/5`] = { shiftOpened: true }
    answers[`${register}/close-shift/5`] = new Error('Нет бумаги')
    await open(home)
    await press('Закрыть смену на KKM')
    // Still there and enabled, so closing can be tried again once the cause is gone.
    expect(button('Закрыть смену на KKM')[0]!.disabled).toBe(false)
    expect(notices()).toEqual(['Нет бумаги'])
  })

  it('shows how it stands when its shift was opened elsewhere', async () => {
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [printer] }
    answers[`${register}/shift-status/5`] = { shiftOpened: false }
    answers[`${register}/open-shift/5`] = new Error('Смена уже открыта')
    await open(home)
    // The refusal means that the shift is open already. Asking for the state again after it turns
    // the button into the one for closing.
    answers[`${register}/shift-status/5`] = { shiftOpened: true }
    await press('Открыть смену на KKM')
    expect(button('Закрыть смену на KKM')).toHaveLength(1)
  })

  it('is the one that the cafe, or another window for this device, has set up last', async () => {
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [printer] }
    await open(home)
    const newer = { ...printer, kkmFiscalId: 6, kkmFiscalName: 'Новая касса' }
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [newer] }
    await useTerminalStore().getState()
    await flushPromises()
    expect(page.text()).toContain('Новая касса')

    const own = { ...printer, cafeId: 1, kkmFiscalName: 'Касса у бара' }
    useTerminalStore().settingsKkm = [{ ...newer, cafeId: 1 }]
    localStorage.setItem('vuex', JSON.stringify({ cafe: { entityPrintersLocal: [own] } }))
    // A browser sends this event only to the other windows, not to the one that wrote, so the test
    // sends it itself to play the other window. The printer stored for this device then wins over
    // the one set by the cafe.
    window.dispatchEvent(new StorageEvent('storage', { key: 'vuex' }))
    await flushPromises()
    expect(page.text()).toContain('Касса у бара')
  })

  // The register shows by its name, but pressing its button in a browser brings neither a success
  // nor an error.
  it('of a phone stays silent in a browser', async () => {
    const plugged = { platform: 'phone', fiscalIpAddress: '10.0.0.5', fiscalPort: '1' }
    answers['/api/cafe/1/terminal'] = { ...picture(), settingsKkm: [{ ...printer, ...plugged }] }
    await open(home)
    await press('Открыть смену на KKM')
    expect([page.text().includes('Касса'), notices()]).toEqual([true, []])
  })
})

describe('the report of the shift', () => {
  const receipt = '/api/cafe/1/terminal/statistics/receipt/1250'
  // Emits what the report sends when a receipt is picked, so the tests need no loaded list to
  // click in.
  const chooseReceipt = async () => {
    const chosen = { checkId: 1250, shiftId: 9, start: '', end: '' }
    page.getComponent(ShiftReport).vm.$emit('toCheck', chosen)
    await flushPromises()
  }

  it('gives way to a receipt, whose path leads back without a new address', async () => {
    answers[receipt] = { receiptId: 1250 }
    await open(home)
    await chooseReceipt()
    const crumbs = page.findAll('nav a')
    expect(crumbs.map((crumb) => crumb.text())).toEqual(['Смена', 'Чеки', '#1250'])
    // The first crumb goes back to the shift inside the same page: the crumbs vanish, and the
    // address is the same as before.
    await crumbs[0]!.trigger('click')
    expect(page.findAll('nav a')).toEqual([])
    expect(path()).toBe(home)
  })

  it('tells how the shift ended, whatever it showed before', async () => {
    const slugs = ['terminal', 'terminal_tab_statistics_report']
    answers['/api/profile'] = user({ permissions: slugs.map((slug, id) => ({ id, slug })) })
    const account = { financeId: 1, accountName: 'Касса' }
    const report = (balanceAfterClose: number) => ({
      report: { finance: [{ ...account, balanceAfterClose }], employee: [] },
    })
    // The balance is 100 while the shift runs and 250 after its end. Since the report has been
    // shown once, the second figure appears only if it is loaded again after the closing.
    answers['/api/cafe/1/terminal/statistics/shift'] = report(100)
    await open(home)
    await press('Отчет')
    expect(page.text()).toContain('100,00')

    const ended = picture()
    Object.assign(ended.shift.shiftCafe, { status: 'closed', end: '2027-03-05 20:00:00' })
    await press('Смена')
    await press('Закрыть')
    // Both answers change after the question is shown and before it is confirmed, so everything
    // read after the closing is already the new state.
    answers['/api/cafe/1/terminal'] = ended
    answers['/api/cafe/1/terminal/statistics/shift'] = report(250)
    await press('Закрыть', 1)
    await press('Отчет')
    expect(page.text()).toContain('250,00')
  })

  it('has a view of its own on phones, for those who may see any of it', async () => {
    await open(home, 390)
    // The start is 09:00 in `picture()` and 12:00 in this text, three hours later, so the text
    // depends on how the time is converted.
    const row = 'Смена 05.03.2027 12:00 - Не закрыта'
    expect(button(row)).toEqual([])
    page.unmount()

    const slugs = ['terminal', 'terminal_tab_statistics_receipts']
    const permissions = slugs.map((slug, id) => ({ id, slug }))
    useUserStore().setProfile(user({ permissions }) as object)
    // The list of receipts never arrives; the chosen receipt must open without it.
    answers['/api/cafe/1/terminal/statistics/receipts'] = new Promise(() => {})
    answers[receipt] = { receiptId: 1250 }
    await open(home, 390)
    await press(row)
    await chooseReceipt()
    expect(document.querySelector('[role=dialog]')!.textContent).toContain('#1250')
    // Two steps back: the first leaves the receipt, the second closes the view itself. The address
    // stays that of the home throughout.
    await press('Назад')
    await press('Назад')
    expect(page.findComponent(ShiftReport).exists()).toBe(false)
    expect(path()).toBe(home)
  })
})
