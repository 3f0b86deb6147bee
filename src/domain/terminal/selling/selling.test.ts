/*
 * Drives the terminal's store against a small server held in memory, on fake time. The stubbed
 * fetch leads to a function that logs the request, waits, applies the next fate, changes the lists
 * of guests and pieces, and answers with a picture built from them. Tests press something, let
 * time pass, and compare four things: what the screen shows, what was asked for, what the server
 * has booked, and which notices are up. These lists are shared by the whole module, so they are
 * set anew before each test.
 */
import { createPinia, disposePinia, getActivePinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { makeUserProfile } from '@/core/session/records'
import { endSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { resetScope } from '@/core/stores'
import { makeMenuPosition } from '@/domain/menu/priceList'
import { closedShift } from '../snapshot'
import { useTerminalStore } from '../store'

/** What becomes of a request; "lost" is the answer, the server may have done it. */
type Fate =
  | 'bare success'
  | 'refused'
  | 'sold out'
  | 'refused by a page'
  | 'in trouble'
  | 'gateway'
  | 'never came'
  | 'lost'
  | 'done in trouble'
  /** By the browser, which tells nobody. */
  | 'sent twice'

let terminal: ReturnType<typeof useTerminalStore>
/** The fates of the next sales and guests; the others are booked. */
let fates: Fate[]
/**
 * Read when a request's delay is over, not when it starts: a request that is under way as the line
 * comes back still gets through.
 */
let isOffline: boolean
/** How long the next sales take the server; the others take 300 ms. */
let delays: number[]
/** What the server has been asked for, in its order. */
let sent: string[]
/** Whether the last request goes on when its page has gone. */
let outlivesPage: boolean
/**
 * The position in this list gives the receipt: the guest at index 0 sits on 70, the next on 71.
 * Guests are therefore only appended.
 */
let guests: string[]
/** When they came, by the server's clock. */
let arrivals: Record<string, string>
/** How far that clock is ahead, in ms. */
let serverAhead: number
/** Who has bought each piece of tea. */
let pieces: string[]
/** The sale of each piece that was sold with others. */
let saleIds: number[]
/**
 * What the server charges. The price list it hands out stays at 100, so another value here makes a
 * sale differ from the list.
 */
let price: number
/** The beginning of the cafe's shift. */
let opened: string

const shift = () => {
  const { shiftCafe, ...rest } = closedShift()
  return { ...rest, shiftCafe: { ...shiftCafe, start: opened } }
}

const picture = () => ({
  department: [],
  customers: guests.map((uid, index) => ({
    uid,
    tileId: 3,
    receiptId: [70 + index],
    customerStartedAt: arrivals[uid],
  })),
  receipts: guests.map((uid, index) => ({ id: 70 + index, tileId: 3, customerUid: [uid] })),
  sales: guests.flatMap((customerUid, index) => {
    // A piece without an entry in saleIds is a sale of its own, numbered by its position from 1.
    // After two pieces are sold to Anna together, own is [1, 2, 2]: merged becomes [1, 2] with
    // quantities 1 and 2, and the line shows 3 pieces for 300.
    const own = pieces.flatMap((uid, at) => (uid === customerUid ? [saleIds[at] ?? at + 1] : []))
    const merged = [...new Set(own)]
    const mergedWithQuantity = merged.map((saleId) => {
      const { length: quantity } = own.filter((id) => id === saleId)
      return { saleId, quantity, isPrinted: 0 }
    })
    const { length: quantity } = own
    const line = { id: merged[0], menuId: 5, customerUid, receiptId: 70 + index, tileId: 3 }
    const sum = { price, priceTypeId: 1, quantity, amount: quantity * price }
    // A guest who has bought nothing gets no line at all, rather than one with quantity 0.
    return quantity ? [{ ...line, ...sum, merged, mergedWithQuantity }] : []
  }),
})

/** The terminal's whole picture, as far as selling needs it. */
const snapshot = () => ({
  ...picture(),
  shift: shift(),
  booking: [],
  nfc: [],
  menu: {
    menuFolder: [],
    menuPosition: [{ id: 5, positionName: 'Чай', price: 100, priceTypeId: 1 }],
  },
})

/** The client gives up by its own clock, whatever the server is doing. */
async function fetched(path: string, request: RequestInit): Promise<Response> {
  const givenUp = new Promise<never>((_, reject) =>
    request.signal?.addEventListener('abort', () => reject(request.signal!.reason)),
  )
  // Losing the race doesn't stop the answer. A sale that takes the server 45 seconds is still
  // booked after the client has given up waiting, which is how a piece comes to be sold twice.
  return Promise.race([answer(path, request), givenUp])
}

/**
 * Stands in for AbortSignal.timeout, whose own clock the fake timers don't move. Built on
 * setTimeout, it runs out when a test lets the time pass.
 */
function timeout(duration: number): AbortSignal {
  const control = new AbortController()
  setTimeout(() => control.abort(new DOMException('', 'TimeoutError')), duration)
  return control.signal
}

async function answer(path: string, { body, keepalive }: RequestInit): Promise<Response> {
  // The cafe's number is cut off, so requests for cafes 1 and 2 reach the same lists. What is left
  // may be 'menu/add' or 'receipts'; nothing left means the whole picture.
  const name = path.replace(/^.*cafe\/\d+(\/terminal)?\/?/, '') || 'all'
  const request = JSON.parse(String(body ?? '{}'))
  sent.push([name, request.quantity].filter(Boolean).join(' '))
  outlivesPage = keepalive ?? false
  // Only sales use up a delay; reading the floor in between doesn't shift the list.
  const delay = (name === 'menu/add' && delays.shift()) || 300
  await new Promise((resolve) => setTimeout(resolve, delay))
  // Only requests that end in '/add' use up a fate, and none is used while the line is down. A
  // look at the receipts between two tries thus leaves the second fate for the second try.
  const fate = isOffline ? 'never came' : name.endsWith('/add') ? fates.shift() : undefined
  if (fate === 'refused') return refusal(409)
  if (fate === 'sold out') return refusal(409, 'Нет в наличии')
  if (fate === 'refused by a page') return new Response('<html></html>', { status: 403 })
  if (fate === 'in trouble') return refusal(500)
  if (fate === 'gateway') return refusal(502)
  if (fate === 'never came') throw new TypeError('Failed to fetch')
  // The name counts who is there already: after another till's guest has come, one's own is 'guest
  // 3' and not 'guest 2'.
  if (name === 'customer/add') arrive(`guest ${guests.length + 1}`)
  if (name === 'menu/add') {
    // A sale must name a guest by the server's own uid. One sent under the temporary uid of a
    // guest who is still being added would be refused here.
    if (!guests.includes(request.customerUid)) return refusal(404)
    // Each round books under its own sale id, as two separate requests would, so a doubled request
    // leaves two sales of the same quantity.
    for (let time = 0; time < (fate === 'sent twice' ? 2 : 1); time++) {
      const saleId = pieces.length + 1
      for (let count = 0; count < request.quantity; count++) {
        saleIds[pieces.length] = saleId
        pieces.push(request.customerUid)
      }
    }
  }
  // These two fates come after the booking on purpose: the client sees a failure although the
  // pieces are sold. The fates further up leave before anything is changed.
  if (fate === 'lost') throw new TypeError('Failed to fetch')
  if (fate === 'done in trouble') return refusal(500)
  if (name === 'profile') return Response.json({ shift: shift() })
  // A success without a picture: the page has to read the receipts itself to learn the new line.
  if (fate === 'bare success') return new Response('{}')
  return new Response(JSON.stringify(name === 'all' ? snapshot() : picture()))
}
const refusal = (status: number, message = 'Чек уже в расчёте') =>
  new Response(JSON.stringify({ error: { message } }), { status })

function arrive(uid: string) {
  guests.push(uid)
  // Gives UTC in whole seconds without a zone, such as '2020-01-01 12:00:00', the form in which
  // the shift's start is written too.
  const now = new Date(Date.now() + serverAhead).toISOString()
  arrivals[uid] = now.slice(0, 19).replace('T', ' ')
}

const sell = (customerUid: string, quantity = 1) => {
  const sale = { customerUid, tileId: 3, receiptId: null, menuId: 5, quantity }
  const booked = terminal.addPosition(sale)
  // Keeps a refused sale from failing the run as an unhandled rejection. The promise handed back
  // is the same one and still rejects for whoever awaits it.
  booked.catch(() => {})
  return booked
}
const shown = (uid = 'anna') =>
  terminal.linesOfCustomer(uid).map((line) => [line.quantity, line.amount])
const notices = () => useDeviceStore().notifications.map(({ text }) => text)
/**
 * The async variant lets promise callbacks run between timers; otherwise a chain of request,
 * answer and next request would stop at its first step.
 */
const pass = (time: number) => vi.advanceTimersByTimeAsync(time)

beforeEach(async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', fetched)
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(timeout)
  fates = []
  delays = []
  isOffline = false
  guests = ['anna']
  arrivals = {}
  serverAhead = 0
  pieces = ['anna']
  saleIds = []
  price = 100
  opened = '2020-01-01 12:00:00'
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  // The answer to 'receipts' carries no menu, so the price list is put in by hand; pressed pieces
  // take their name and price from it.
  terminal.menuPosition = [
    makeMenuPosition({ id: 5, positionName: 'Чай', price: 100, priceTypeId: 1 }),
  ]
  sent = []
  terminal.getStateReceipts().catch(() => {})
  // The first load takes the usual 300 ms. The log is emptied after it, so tests see only their
  // own requests.
  await pass(300)
  sent = []
})
afterEach(() => {
  // Stops the old store's watchers and window listeners, so that the 'pagehide' or 'online' of the
  // next test doesn't wake it.
  disposePinia(getActivePinia()!)
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const refused = 'Не продано: Чай ×2. Чек уже в расчёте'
const unsure = 'Проверьте, продано ли: Чай ×2'
/**
 * One piece is there beforehand and every row sells two, so 3 means booked and 1 means not. Before
 * anything is sent again the receipts are read: after 'never came' they lack the sale and it goes
 * out once more, after 'lost' they have it and it doesn't. A plain 500 leads to a second look
 * instead of a second sale.
 */
const outcomes: [name: string, fates: Fate[], sent: string[], pieces: number, notices: string[]][] =
  [
    ['is booked', [], ['menu/add 2'], 3, []],
    ['is booked without a picture', ['bare success'], ['menu/add 2', 'receipts'], 3, []],
    ['falls back when refused', ['refused'], ['menu/add 2', 'receipts', 'all'], 1, [refused]],
    [
      'is sold again when it never came',
      ['never came'],
      ['menu/add 2', 'receipts', 'menu/add 2'],
      3,
      [],
    ],
    [
      'is not sold again when only the answer was lost',
      ['lost'],
      ['menu/add 2', 'receipts'],
      3,
      [unsure],
    ],
    [
      'is sold when a restarted server is there again',
      ['gateway'],
      ['menu/add 2', 'receipts', 'menu/add 2'],
      3,
      [],
    ],
    [
      'falls back when a server in trouble hasn’t booked it',
      ['in trouble'],
      ['menu/add 2', 'receipts', 'receipts'],
      1,
      [refused],
    ],
    [
      'stays when a server in trouble has booked it',
      ['done in trouble'],
      ['menu/add 2', 'receipts'],
      3,
      [unsure],
    ],
    [
      'is sold when a strange network’s page is gone',
      ['refused by a page'],
      ['menu/add 2', 'receipts', 'menu/add 2'],
      3,
      [],
    ],
    [
      'falls back when a page refuses it again, though the server can be read',
      ['refused by a page', 'refused by a page'],
      ['menu/add 2', 'receipts', 'menu/add 2', 'receipts'],
      1,
      ['Не продано: Чай ×2'],
    ],
  ]
it.each(outcomes)('a sale shows at once and %s', async (_name, given, requests, count, told) => {
  fates = given
  void sell('anna', 2)
  // Checked before any time has passed: the line counts the press while the server still has one
  // piece.
  expect(shown()).toEqual([[3, 300]])
  await pass(5000)
  expect(sent).toEqual(requests)
  expect([shown(), pieces.length]).toEqual([[[count, count * 100]], count])
  expect(notices()).toEqual(told)
})

// The first two join as neither is sent yet. After 100 ms they are under way, so the next three
// form a sale of their own. The last press can't join those three, though they still wait: the
// pre-check lies between, and must not bill what was pressed after it. On screen that is 1 + 2 + 3
// + 1 = 7.
it('presses of one kind go together while others are under way, but not across a deed', async () => {
  for (const quantity of [1, 1]) void sell('anna', quantity)
  await pass(100)
  for (const quantity of [1, 1, 1]) void sell('anna', quantity)
  const precheck = terminal.precheckTile(3)
  void sell('anna')
  expect(shown()).toEqual([[7, 700]])
  await pass(5000)
  await precheck
  expect(sent).toEqual(['menu/add 2', 'menu/add 3', 'prepay/tile', 'menu/add 1'])
})

it('one notice names all that is missing for one reason', async () => {
  fates = ['refused', 'sold out', 'refused']
  // Two and one are refused for the same reason and add up to ×3; the four that are sold out have
  // a reason of their own and keep their own notice.
  for (const quantity of [2, 4, 1]) {
    void sell('anna', quantity)
    await pass(500)
  }
  expect(notices().toSorted()).toEqual([
    'Не продано: Чай ×3. Чек уже в расчёте',
    'Не продано: Чай ×4. Нет в наличии',
  ])
})

describe('a plus', () => {
  const plus = () => terminal.addPiece(terminal.linesOfCustomer('anna')[0]!).catch(() => {})

  // The second press starts the second anew: 1800 ms after the first one nothing has gone out, and
  // 200 ms later both go as one. The third plus would wait a full second as well, but the
  // pre-check ends its pause, so both requests are out within 700 ms.
  it('waits a second for more, unless a pre-check has to bill it', async () => {
    for (let count = 0; count < 2; count++) {
      void plus()
      await pass(900)
    }
    expect([shown(), sent]).toEqual([[[3, 300]], []])
    await pass(200)
    expect(sent).toEqual(['menu/add 2'])
    void plus()
    void terminal.precheck({ tileId: 3 })
    await pass(700)
    expect(sent.slice(1)).toEqual(['menu/add 1', 'prepay/tile'])
  })

  it('stops a pre-check that would leave it out', async () => {
    fates = ['refused']
    void plus()
    // The expectation is attached before time passes, as the rejection comes while the timers run
    // and would otherwise have no handler.
    const precheck = expect(terminal.precheck({ tileId: 3 })).rejects.toThrow()
    await pass(1000)
    await precheck
    expect(sent).not.toContain('prepay/tile')
  })

  it('holds back no other table that is to pay', async () => {
    fates = ['refused']
    void plus()
    const precheck = terminal.precheck({ tileId: 4 })
    await pass(1000)
    await precheck
    expect(sent).toContain('prepay/tile')
  })

  // No time passes here: the sale has to be posted within the event itself, since a page that is
  // going away may run nothing later. Both presses still go as one request.
  it('is sent when the page is left', () => {
    void plus()
    void plus()
    window.dispatchEvent(new Event('pagehide'))
    expect([sent, outlivesPage]).toEqual([['menu/add 2'], true])
  })
})

// The new guest is shown at once under a temporary uid. When the server names him 'guest 2', his
// lines and the selection move over to that uid, while the card's key stays the same, so the card
// isn't built anew.
it('what is sold to a guest who is still being added goes to him', async () => {
  void terminal.addCustomer({ tileId: 3 })
  const [, guest] = terminal.shownCustomers
  const key = terminal.cardKey(guest!.uid)
  void sell(guest!.uid, 2)
  terminal.selectCustomerCard({ customer: guest! })
  expect(shown(guest!.uid)).toEqual([[2, 200]])
  await pass(1000)
  expect(shown('guest 2')).toEqual([[2, 200]])
  expect(terminal.selectedCustomers).toEqual(['guest 2'])
  expect(terminal.cardKey('guest 2')).toBe(key)
})

it('while the line is down sales and new guests wait for it, and other deeds fail at once', async () => {
  isOffline = true
  void sell('anna')
  void terminal.addCustomer({ tileId: 3 })
  void sell(terminal.shownCustomers[1]!.uid)
  await pass(1000)
  const removal = expect(terminal.receiptRemove({ receiptId: 70, comment: '' })).rejects.toThrow()
  await pass(5000)
  await removal
  expect([shown(), terminal.shownCustomers.length]).toEqual([[[2, 200]], 2])
  expect(notices()).toContain('Нет соединения. Проданное отправится, как только оно появится')
  isOffline = false
  window.dispatchEvent(new Event('online'))
  await pass(5000)
  expect([pieces, shown(), shown('guest 2')]).toEqual([
    ['anna', 'anna', 'guest 2'],
    [[2, 200]],
    [[1, 100]],
  ])
  expect(notices()).not.toContain('Нет соединения. Проданное отправится, как только оно появится')
})

// The 20 seconds are sat out without a second request. At 45 the client gives up first and sells
// again, which makes 3 pieces after 35 seconds; then the first request is booked after all, the
// fourth piece, and the notice names one.
it('a server that books late is waited for, and what it books twice all the same is named', async () => {
  delays = [20_000]
  void sell('anna')
  await pass(26_000)
  expect([sent, pieces.length, notices()]).toEqual([['menu/add 1'], 2, []])

  delays = [45_000]
  void sell('anna')
  await pass(35_000)
  expect([pieces.length, shown()]).toEqual([3, [[3, 300]]])
  await pass(40_000)
  expect(pieces).toHaveLength(4)
  expect(notices()).toEqual(['Проверьте, не продано ли дважды: Чай ×1'])
})

it.each([
  ['names what the browser has sent twice by itself', 'sent twice', ['Чай ×1']],
  ['says nothing of a slow server', 'booked', []],
] as const)('%s', async (_, fate, named) => {
  delays = [6000, 6000]
  // 'booked' is no fate: the list stays empty and the sale takes its ordinary course, only slowly.
  if (fate === 'sent twice') fates = [fate]
  void sell('anna')
  await pass(6000)
  void sell('anna')
  await pass(40_000)
  expect(notices()).toEqual(named.map((name) => `Проверьте, не продано ли дважды: ${name}`))
})

it.each([
  ['is sold in the same shift', '2020-01-01 12:00:00', 2, []],
  [
    'is named in the next one, where others may sit',
    '2099-01-01 12:00:00',
    1,
    ['Не продано: Чай ×1. Связи не было слишком долго'],
  ],
])('what has waited for two hours %s', async (_name, start, count, told) => {
  isOffline = true
  void sell('anna')
  await pass(5000)
  // Moves the clock without running the timers between, as when a device has slept. Whether the
  // sale still goes out depends on the shift that the server reports next, not on the two hours.
  vi.setSystemTime(Date.now() + 2 * 60 * 60_000)
  isOffline = false
  opened = start
  await pass(5000)
  expect([pieces.length, notices()]).toEqual([count, told])
})

it('what is pressed on a clock that was just set back is of the present shift', async () => {
  const now = Date.now()
  opened = new Date(now - 60_000).toISOString().slice(0, 19).replace('T', ' ')
  void terminal.getState()
  await pass(1000)
  isOffline = true
  // By this clock the press comes long before the shift began. It counts from the shift's start
  // instead, or it would be named as left over from an earlier shift.
  vi.setSystemTime(now - 5 * 60 * 60_000)
  void sell('anna')
  await pass(3000)
  vi.setSystemTime(now)
  isOffline = false
  await pass(10_000)
  expect(pieces).toHaveLength(2)
})

it('a refusal ends the promise to send it, and is named until somebody closes it', async () => {
  isOffline = true
  void sell('anna', 2)
  await pass(5000)
  expect(notices()).toEqual([expect.stringContaining('Проданное отправится')])
  isOffline = false
  fates = ['refused']
  await pass(5000)
  expect(notices()).toEqual([refused])
  // A fresh store stands for a page that was loaded again: the refusal can now come only from what
  // the device has kept. Closing it empties that list too.
  disposePinia(getActivePinia()!)
  setActivePinia(createPinia())
  useTerminalStore()
  expect(notices()).toEqual([refused])
  useDeviceStore().notifications = []
  await pass(0)
  expect(localStorage.getItem('kept/notices')).toBe('[]')
})

it('a payment’s answer that is taken in late hides nothing that was sold since', async () => {
  const paid = terminal.precheckPayStart({
    precheckReceipt: { receiptId: 71 } as never,
    billFiscal: null,
  })
  await pass(300)
  void sell('anna')
  await pass(1000)
  // This picture was made before the sale and has one piece only. Taken in as it is, it would
  // remove the newer piece from the screen.
  terminal.takeAnswer({ data: await paid })
  expect(shown()).toEqual([[2, 200]])
})

it('a clock that is set meanwhile keeps nothing waiting for hours', async () => {
  fates = ['never came']
  void sell('anna')
  await pass(500)
  // A wait measured by the clock would now last five hours longer; the 40 seconds below are enough
  // only if it isn't.
  vi.setSystemTime(Date.now() - 5 * 60 * 60_000)
  await pass(40_000)
  expect(pieces).toHaveLength(2)
})

it('another till’s guest at the same table gets nothing of what was meant for one’s own', async () => {
  void terminal.addCustomer({ tileId: 3 })
  const mine = terminal.shownCustomers[1]!.uid
  void sell(mine)
  // The other till was faster.
  guests.push('of another till')
  await pass(2000)
  expect(pieces).toEqual(['anna', 'guest 3'])
})

// The guest was seated before the answer got lost. A clock that is 9 seconds off in either
// direction must not hide that, or a 'guest 3' would be added.
it.each([-9000, 9000])('a lost answer seats nobody twice on a clock %i ms off', async (ahead) => {
  serverAhead = ahead
  fates = ['lost']
  void terminal.addCustomer({ tileId: 3 })
  await pass(10_000)
  expect(guests).toEqual(['anna', 'guest 2'])
})

it('who came just before isn’t taken for a guest whose request was lost', async () => {
  // He has an arrival time and is on the floor before the request. If he were taken for the new
  // guest, nobody would ask again and 'guest 3' would be missing.
  arrive('of another till')
  void terminal.getStateReceipts()
  await pass(3000)
  fates = ['never came']
  void terminal.addCustomer({ tileId: 3 })
  await pass(10_000)
  expect(guests).toEqual(['anna', 'of another till', 'guest 3'])
})

describe('what was pressed before a sign-out without a line', () => {
  const signIn = (userId: number) => {
    useUserStore().user = makeUserProfile({ id: userId, userId })
    terminal.setCafeId(1)
  }
  const openTill = async () => {
    await pass(0)
    void terminal.getState()
    await pass(1000)
  }

  beforeEach(async () => {
    // Leaves the cafe that was entered without a user, so that signing in enters it anew as user
    // 3. Then a new guest with one piece and two more for Anna are left unsent, and the line
    // returns only after the sign-out.
    terminal.setCafeId(0)
    signIn(3)
    await openTill()
    isOffline = true
    void terminal.addCustomer({ tileId: 3 })
    void sell(terminal.shownCustomers[1]!.uid)
    void sell('anna', 2)
    await pass(3000)
    terminal.setCafeId(0)
    endSession()
    isOffline = false
    await pass(10_000)
  })

  it('is sold when the same person is back, to the guests that it was meant for', async () => {
    // The line has been back for ten seconds, yet nothing was sold while nobody was signed in.
    expect(pieces).toEqual(['anna'])
    signIn(3)
    await openTill()
    // A server may be at a request for so long, whatever the former page has seen of it.
    await pass(30_000)
    expect(pieces.toSorted()).toEqual(['anna', 'anna', 'anna', 'guest 2'])
    expect(shown()).toEqual([[3, 300]])
  })

  it('is named, and not sold, when another shift has begun', async () => {
    opened = '2099-01-01 12:00:00'
    signIn(3)
    await openTill()
    await pass(30_000)
    expect(pieces).toEqual(['anna'])
    const told = ['Не продано: Чай ×3. Связи не было слишком долго']
    expect(notices()).toEqual(told)
    // Whoever signs in next has nothing to do with it; the seller hasn't closed it yet.
    endSession()
    signIn(4)
    expect(notices()).toEqual([])
    endSession()
    signIn(3)
    expect(notices()).toEqual(told)
  })

  it('is read by somebody else, and isn’t sold under his name', async () => {
    signIn(4)
    await openTill()
    await pass(5000)
    expect(pieces).toEqual(['anna'])
    expect(notices()).toEqual([expect.stringContaining('Чай ×3')])
  })
})

// The server's line comes at 120 against 100 in the list, so the whole picture is loaded at once,
// within 100 ms of the answer.
it('loads the price list again when it sells at another price', async () => {
  price = 120
  void sell('anna')
  await pass(400)
  expect(sent).toEqual(['menu/add 1', 'all'])
})

it.each<Fate>(['never came', 'lost'])(
  'a sale is made once in a cafe that was left: %s',
  async (fate) => {
    fates = [fate]
    void sell('anna')
    await pass(2500)
    expect(sent).toEqual(['menu/add 1', 'receipts'])
    resetScope('cafe')
    terminal.setCafeId(2)
    await pass(5000)
    // One piece was there before, so 2 means sold once: 'never came' still has to be sent after
    // the cafe was left, and 'lost' must not be sent again.
    expect(pieces).toHaveLength(2)
  },
)
