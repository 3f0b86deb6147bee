/*
 * Drives the reception, the page of a guest and the bracelet dialog through presses, bracelets
 * read over the bus and a stubbed server. The variable floor is that server's state: a GET or an
 * accepted terminal write returns it whole, but no write changes it, so a test puts the expected
 * outcome there itself. open fills the stores with a copy of it and mounts the screen. Writes are
 * recorded in calls, and refusal turns the terminal's writes down until it is cleared.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { RouterView } from 'vue-router'
import { bus } from '@/core/bus'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { appRouter, createAppRouter } from '@/core/router/router'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { makeCafe } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import type { TerminalUpdate } from '@/domain/terminal/snapshot'
import { useTerminalStore } from '@/domain/terminal/store'
import PortalTarget from '@/ui/portal/PortalTarget.vue'
import BraceletDialog from './BraceletDialog.vue'
import CustomerPage from './CustomerPage.vue'
import ReceptionPage from './ReceptionPage.vue'

const reception = '/cafe/1/terminal/departament/6/reception'
const attachSlug = 'terminal_operation_customer_identification_nfc'
const blank = { render: () => null }
let page: VueWrapper
let floor: ReturnType<typeof evening>
/**
 * Every request but a GET, in the order sent, the refused ones included.
 */
let calls: { path: string; body: Record<string, unknown> }[]
/** What the server says to the next write instead of doing it. */
let refusal: string | undefined

/**
 * Each guest stands for another case: Anna sits at tile 5 of hall 1, Boris is at the reception
 * with one of two receipts ready to pay, and Vera has no bracelet, client or receipt. The sales
 * are 100.10 for Anna and 50.20 for Boris, 150.30 together.
 */
const evening = () => ({
  department: [
    { id: 1, name: 'Зал', tiles: [{ id: 5, tileNumber: 5, value: 'Окно', status: 'busy' }] },
    { id: 6, name: 'Ресепшн', tiles: [], allowReception: true },
  ],
  customers: [
    { uid: 'anna', fio: 'Анна', nfcUid: '0A', clientId: 31, tileId: 5, departmentId: 1 },
    { uid: 'boris', fio: 'Борис', nfcUid: '0B', clientId: 32, tileId: null, departmentId: 6 },
    { uid: 'vera', fio: 'Вера', nfcUid: '', clientId: null, tileId: null, departmentId: 6 },
  ],
  receipts: [
    { id: 70, customerUid: ['anna'], tileId: 5, readyToPay: false },
    { id: 71, customerUid: ['boris'], tileId: null, readyToPay: true },
    { id: 72, customerUid: ['boris'], tileId: null, readyToPay: false },
  ],
  sales: [
    { id: 1, receiptId: 70, customerUid: 'anna', amount: 100.1 },
    { id: 2, receiptId: 71, customerUid: 'boris', amount: 50.2 },
  ],
})

beforeEach(() => {
  calls = []
  refusal = undefined
  floor = evening()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', async (path: string, { method, body }: RequestInit) => {
    // Comes before the refusal, so the floor can still be read again after a write was turned
    // down.
    if (method === 'GET') return new Response(JSON.stringify(floor))
    calls.push({ path, body: JSON.parse(String(body)) })
    // Answered ahead of the refusal too: a pass at the door can succeed although the terminal then
    // refuses the bracelet.
    if (path.includes('/perco/')) return new Response('{"id":9}')
    if (refusal) {
      return new Response(JSON.stringify({ error: { message: refusal } }), { status: 409 })
    }
    return new Response(JSON.stringify(floor))
  })
})
afterEach(() => {
  page.unmount()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/** Shows a screen on the evening's floor, to a user with these rights. */
async function open(path: string, { slugs = [attachSlug], percoIntegration = false } = {}) {
  useDeviceStore().setWidth(1440)
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  const permissions = slugs.map((slug, id) => ({ id, slug }))
  useUserStore().user = { id: 1, appointment: [{ cafeId: 1, permissions }] } as never
  useCafeStore().cafe = makeCafe({
    cafeSettingsNfc: { isActive: true, percoIntegration, ipAddress: 'http://venue', port: 1 },
  })
  const terminal = useTerminalStore()
  terminal.setCafeId(1)
  // The path begins with a slash, so its first part is empty and the department is part 5: 6 for
  // the reception.
  terminal.setDepartmentId(Number(path.split('/')[5]))
  // The cafe knows all three, but no guest wears 0C: it is the free one.
  terminal.nfc = ['0A', '0B', '0C'].map((nfcUid) => ({
    nfcUid,
    cafeId: 1,
    name: 'Браслет',
    number: nfcUid,
    outsideId: null,
  }))
  // Copied, so that what a test changes in floor reaches the store only with a later answer.
  terminal.takeAnswer({ data: structuredClone(floor) as unknown as TerminalUpdate })

  const department = '/cafe/:id/terminal/departament/:departmentId'
  const router = createAppRouter([
    { path: `${department}/reception`, name: 'cafe-terminal-reception', component: ReceptionPage },
    {
      path: `${department}/customer/:customerUid`,
      name: 'cafe-terminal-customer',
      component: CustomerPage,
    },
    {
      path: `${department}/precheck/customer/:customerUid`,
      name: 'cafe-terminal-precheck-customer',
      component: blank,
    },
    { path: `${department}/tile/:tileId`, name: 'cafe-terminal-tile', component: blank },
  ])
  await router.push(path)
  // The popup target stands beside the screen, so that button and press find the dialogs' buttons
  // as well.
  const frame = defineComponent(() => () => [h(PortalTarget, { name: 'popup' }), h(RouterView)])
  page = mount(frame, {
    attachTo: document.body,
    global: {
      plugins: [router],
      stubs: { ReceiptsPanel: true, PriceList: true },
      // As the application does: a refused request has shown its notice.
      config: {
        errorHandler: (error) => {
          if (!(error instanceof HttpFailure)) throw error
        },
      },
    },
  })
  await flushPromises()
}

/**
 * Takes the place of the reader: the screens hear of a bracelet through the bus.
 */
async function read(uid: string) {
  bus.emit('NFC_CARD_INSERTED', { uid })
  await flushPromises()
}
const place = () => appRouter().currentRoute.value.fullPath
const notices = () => useDeviceStore().notifications.map(({ text }) => text)
const sent = () => calls.map(({ path }) => path.replace('/api/cafe/1/terminal/', ''))
/**
 * The whole text has to match. Undefined means that there is no such button, which some tests
 * expect.
 */
const button = (name: string) => page.findAll('button').find((one) => one.text() === name)

async function press(name: string) {
  await button(name)!.trigger('click')
  await flushPromises()
}

describe('a bracelet read at the reception', () => {
  const hall = reception.replace('6', '1')
  // Anna's tile opens in her own department 1, even from department 6. Receipt 71 of Boris is
  // ready to pay, so he is led to his payment, within the department where the terminal is at the
  // moment.
  it.each([
    [
      '0A',
      reception,
      `/cafe/1/terminal/departament/1/tile/5?backUrl=${reception}&customerUid=anna`,
    ],
    ['0B', reception, '/cafe/1/terminal/departament/6/precheck/customer/boris'],
    ['0B', hall, '/cafe/1/terminal/departament/1/precheck/customer/boris'],
  ])('%s leads from %s to its guest', async (uid, from, to) => {
    await open(from)
    await read(uid)
    expect(place()).toBe(to)
  })

  it('is put on a new guest, who is shown; a refusal leaves the question open', async () => {
    await open(reception, { percoIntegration: true })
    await read('0C')
    refusal = 'Браслет уже занят'
    await press('ок')
    expect([place(), notices()]).toEqual([reception, [refusal]])

    refusal = undefined
    const guest = { fio: 'Клиент', clientId: null, tileId: null, departmentId: 6 }
    // The stub adds nobody by itself, so the guest whom the write is to bring must be on the
    // floor, wearing 0C, before the press.
    floor.customers.push({ ...guest, uid: 'new', nfcUid: '0C' })
    // A button takes two quick presses for one.
    await new Promise((resolve) => setTimeout(resolve, 300))
    // Finds its button only because the refusal has left the question open.
    await press('ок')
    // The refused attempt has left its own entries, so only the last two count: the pass at the
    // door, then the guest.
    expect(calls.slice(-2)).toMatchObject([
      { path: 'http://venue:1/api/perco/create', body: { fio: 'Клиент' } },
      {
        path: '/api/cafe/1/terminal/customer/add',
        body: { nfcUid: '0C', clientId: null, tileId: null },
      },
    ])
    expect(place()).toBe('/cafe/1/terminal/departament/6/customer/new')
    expect(notices()).toContain('NFC браслет привязан')
  })

  // Department 1 has no allowReception, and a notice tells so; a missing right is passed over in
  // silence. In neither case may the question open.
  it.each([
    ['in another department', hall, [attachSlug], ['Отдел ресепшен не имеет полного доступа']],
    ['without the right', reception, [], []],
  ])('is not put on anybody %s', async (_, from, slugs, expected) => {
    await open(from, { slugs })
    await read('0C')
    expect([notices(), button('ок')]).toEqual([expected, undefined])
  })
})

// The uid goes before the client: 31 is Anna's, yet Vera gets the bracelet. Client 32 leads to
// Boris. Nobody here has client 33, so a guest is added at tile 5. A client of null mustn't match
// Vera's null, or the bracelet would go to her.
test.each([
  [{ customerUid: 'vera', clientId: 31 }, 'identification/nfc', { customerUid: 'vera' }],
  [{ clientId: 32 }, 'identification/nfc', { customerUid: 'boris' }],
  [{ clientId: 33, tileId: 5 }, 'add', { clientId: 33, tileId: 5 }],
  // Vera has no client either, and sits elsewhere.
  [{ clientId: null, tileId: 5 }, 'add', { clientId: null, tileId: 5 }],
])('a free bracelet goes to the guest shown, of %j', async (shown, path, body) => {
  await open('/cafe/1/terminal/departament/1/tile/5')
  // Opening served to fill the stores; now the dialog is mounted alone, with the props of the
  // case.
  page.unmount()
  page = mount({
    components: { BraceletDialog, PortalTarget },
    data: () => ({ shown }),
    template: '<PortalTarget name="popup" /><BraceletDialog ref="dialog" v-bind="shown" />',
  })
  // Not awaited here, since the question is answered by the press below.
  void page.findComponent(BraceletDialog).vm.ask('0C')
  await flushPromises()
  await press('ок')
  expect(calls).toMatchObject([
    { path: `/api/cafe/1/terminal/customer/${path}`, body: { ...body, nfcUid: '0C' } },
  ])
})

describe('the list of guests', () => {
  // The number of guests, then their sum. Any white space, non-breaking included, becomes a plain
  // space for comparing.
  const figures = () => page.findAll('.total').map((one) => one.text().replace(/\s/g, ' '))

  it('shows everybody at a reception, elsewhere the department first', async () => {
    await open(reception)
    // A reception lists everybody from the start, so it has no button to widen the list.
    // Department 1 begins with Anna and her 100.10 until the button is pressed.
    expect([figures(), button('Все')]).toEqual([['3', '150,30 ₽'], undefined])
    page.unmount()
    await open(reception.replace('6', '1'))
    expect(figures()).toEqual(['1', '100,10 ₽'])
    await press('Все')
    expect(figures()).toEqual(['3', '150,30 ₽'])
  })

  it('tells guests without a name apart by their tiles', async () => {
    Object.assign(floor.customers[0]!, { fio: 'Клиент' })
    Object.assign(floor.customers[2]!, { fio: 'Клиент' })
    await open(reception)
    const places = page.findAll('.place').map((one) => one.text())
    // The place is the tile's name for Anna, and the department's for the two who have no tile.
    expect(places).toEqual(['Окно', 'Ресепшн', 'Ресепшн'])
  })

  it('forgets who was taken off the floor at another till', async () => {
    // Faked before the page opens: a timer already set on the real clock wouldn't move with the
    // faked one.
    vi.useFakeTimers()
    await open(reception)
    floor.customers.pop()
    // Nothing is pressed or read meanwhile, so the floor has to be asked for again by itself
    // within these 30 seconds.
    await vi.advanceTimersByTimeAsync(30_000)
    expect(page.text()).not.toContain('Вера')
  })

  it('keeps its figures while a name is searched', async () => {
    await open(reception)
    vi.useFakeTimers()
    await page.get('input').setValue('вер')
    // Leaves time for a search that doesn't start at the first key. Small letters find Вера, while
    // the figures go on counting all three guests.
    await vi.advanceTimersByTimeAsync(500)
    expect(page.findAll('tbody tr').map((row) => row.text())).toEqual([
      expect.stringContaining('Вера'),
    ])
    expect(figures()).toEqual(['3', '150,30 ₽'])
  })

  // Anna has a tile, Boris a receipt ready to pay, and Vera neither, so her own page opens. Unlike
  // a bracelet, a press on the name adds no customerUid to the tile's address.
  it.each([
    ['Анна', `1/tile/5?backUrl=${reception}`],
    ['Борис', '6/precheck/customer/boris'],
    ['Вера', '6/customer/vera'],
  ])('leads from %s to %s', async (name, to) => {
    await open(reception)
    await press(name)
    expect(place()).toBe(`/cafe/1/terminal/departament/${to}`)
  })
})

describe('the page of a guest', () => {
  const boris = reception.replace('reception', 'customer/boris')
  // Runs after the outer beforeEach, which has made the floor anew. With receipt 71 ready to pay,
  // the page of Boris would give way to his payment at once.
  beforeEach(() => void (floor.receipts[1]!.readyToPay = false))
  const pick = async (amountInPercent?: number) => {
    // The price list is a stub, so its event is emitted here as if a position had been chosen.
    page.getComponent({ name: 'PriceList' }).vm.$emit('addPosition', {
      item: { id: 107 },
      amountInPercent,
    })
    await flushPromises()
  }

  it('sells to this guest alone, on his selected receipt or his first', async () => {
    const terminal = useTerminalStore()
    // Selected before the page opens, to show that opening it drops the selection; otherwise Anna
    // could be taken into a sale meant for Boris.
    terminal.selectCustomerCard({ customer: { uid: 'anna' } })
    await open(boris)
    expect(terminal.selectedCustomers).toEqual([])

    await pick()
    // Receipt 72 belongs to Boris and takes the second sale. Receipt 70, selected next, is Anna's,
    // so the third sale falls back to 71, his first. Where no percentage is given, 100 is sent.
    terminal.selectReceiptCard({ receipt: terminal.receipts[2]! })
    await pick(50)
    terminal.selectReceiptCard({ receipt: terminal.receipts[0]! })
    await pick()
    const sale = { customerUid: 'boris', menuId: 107, quantity: 1, tileId: null }
    expect(calls.map(({ body }) => body)).toEqual([
      { ...sale, receiptId: 71, quantityInPercent: 100 },
      { ...sale, receiptId: 72, quantityInPercent: 50 },
      { ...sale, receiptId: 71, quantityInPercent: 100 },
    ])
  })

  it('leaves it to the server to open a receipt for a guest who has none', async () => {
    await open(boris.replace('boris', 'vera'))
    await pick()
    // Vera had no receipt to begin with, so the lack of one doesn't close her page. Only when she
    // is gone from the floor does it lead back to the reception.
    expect(calls.map(({ body }) => body)).toMatchObject([{ customerUid: 'vera', receiptId: null }])
    expect(place()).toContain('/customer/vera')

    floor.customers = []
    await useTerminalStore().getStateReceipts()
    await flushPromises()
    expect(place()).toBe(reception)
  })

  it('gives way to his payment, also when another till begins it', async () => {
    await open(boris)
    expect(place()).toBe(boris)
    // Changed on the server's side alone, as another till would do it; the page learns of it with
    // the state that is asked for next.
    floor.receipts[1]!.readyToPay = true
    await useTerminalStore().getStateReceipts()
    await flushPromises()
    expect(place()).toBe(reception.replace('reception', 'precheck/customer/boris'))
  })

  it('leads back from a guest who has left, as a step back does after his payment', async () => {
    await open(boris.replace('boris', 'gone'))
    expect(place()).toBe(reception)
  })

  it('closes when a refused sale shows that the last receipt has gone', async () => {
    await open(boris)
    // Boris himself stays on the floor. His sale is refused, the floor read afterwards has no
    // receipts, and a guest who has lost his last one leaves the page, unlike Vera, who never had
    // any.
    floor.receipts = []
    refusal = 'Чек не найден'
    await pick()
    expect([place(), notices()]).toEqual([reception, [refusal]])
  })

  it('binds a free bracelet at once until closing time, and says so when it is bound', async () => {
    // Only Date is faked, so timers go on running by themselves and nothing has to advance them.
    vi.useFakeTimers({ now: new Date('2027-03-05T20:40:00Z'), toFake: ['Date'] })
    await open(boris.replace('boris', 'vera'), { percoIntegration: true })
    // All seven days are alike, so the weekday doesn't matter. The close of 23:00 becomes 02:00 on
    // the 6th in the pass, which is 23:00 UTC told in a zone three hours ahead.
    useCafeStore().changeWeek = Array(7).fill({ open: '15:00', close: '23:00' })
    // Somebody else's tells whose it is.
    await read('0A')
    // The notice is built by whereabouts: "Анна, NFC 0A" from her name and bracelet, then "5
    // (Окно)" from her tile. Nothing is sent, so the bracelet stays hers.
    expect([sent(), notices()]).toEqual([[], ['Анна, NFC 0A: 5 (Окно)']])

    refusal = 'Браслет уже занят'
    await read('0C')
    expect(notices()).not.toContain('NFC браслет привязан')
    refusal = undefined
    await read('0C')
    expect(calls.slice(-2)).toMatchObject([
      { body: { fio: 'Вера', endDatetime: '2027-03-06 02:00:00' } },
      { body: { customerUid: 'vera', nfcUid: '0C' } },
    ])
    expect(notices()).toContain('NFC браслет привязан')
  })

  it('asks before a guest gives back the bracelet that he wears', async () => {
    await open(boris, { percoIntegration: true })
    await read('0C')
    // Boris wears 0B already, so 0C would replace it: until he has been asked, no write may go
    // out.
    expect([sent(), page.text()]).toEqual([[], expect.stringMatching(/Борис.*вместо браслета 0B/)])
    await press('ок')
    // The order counts: 0C is bound first, and only then is 0B removed at the door.
    expect(calls.slice(-2)).toMatchObject([
      { body: { customerUid: 'boris', nfcUid: '0C' } },
      // The one that he gives back opens no door any more.
      { path: expect.stringMatching(/perco\/remove\/0B$/) },
    ])
    expect(notices()).toContain('NFC браслет привязан')
  })
})
