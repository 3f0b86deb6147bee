// @vitest-environment node
import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { money } from '@/core/format/money'
import { useSession } from '@/core/http/http'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { useCafeStore } from '@/domain/cafe/store'
import { precheckSums } from '@/domain/payment/precheck'
import {
  calculated,
  changeAccountValue,
  changeDiscount,
  changeDiscountPayedBonus,
} from '@/domain/payment/precheckCalculator'
import { useTerminalStore } from '@/domain/terminal/store'
import { buildDemonstration } from '../../../../sandbox/demonstration'
import { startSandbox } from '../../../../sandbox/testing'
import { expectedDiscount, offerPayment } from '@/domain/payment/accounts'
import { changePrecheck } from '@/domain/payment/changePrecheck'
import { setPayer } from '@/domain/payment/payer'
import { lookForRegister } from './entityDevices'
import { usePrecheck } from './usePrecheck'

// Whole payments against the server's stand-in, with lines and registers that fail.

const route = { name: 'cafe-terminal-precheck-tile', params: { id: '1', tileId: '1' }, query: {} }
/**
 * Typed with its parameter so that `left` can read the route names out of the recorded calls.
 */
const replace = vi.fn(async (_place: { name: string }) => {})
// Vitest lifts this call above the imports. That works because `route` and `replace` are read only
// when the functions inside are called, by which time both exist. The same `route` object is
// handed out again and again, so a test can set its `query` before it opens the page.
vi.mock('vue-router', () => ({ useRoute: () => route, useRouter: () => ({ replace }) }))

/**
 * Months count from zero in `Date.UTC`, so 4 is May. The server and the data built before each
 * test get the same moment.
 */
const clock = Date.UTC(2026, 4, 20, 9, 10)
/** The massage belongs to another legal entity, which has a register of its own. */
const massage = 131
/**
 * Adds 260 to a receipt; a test below counts on that price.
 */
const latte = 108

/**
 * Started once for the whole run, while the data in it is built anew before each test.
 */
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let otherTill: Awaited<ReturnType<typeof sandbox.signIn>>
let terminal: ReturnType<typeof useTerminalStore>
/**
 * The answer of the cashier. `visit` reads it at the moment of the question, so a test may replace
 * it after the page has been opened.
 */
let askReason: () => Promise<boolean>
/** Paths of payment and register, in the order of their requests. */
let sent: string[]
/**
 * Body of the latest request that went into `sent`; an earlier one is overwritten.
 */
let lastBody: unknown
/** What happens to the answers to a path. */
let faults: Record<string, (answer: () => Promise<Response>) => Promise<Response>>

/**
 * Taken before the global one is replaced by `answerTo`, which would otherwise call itself without
 * end.
 */
const { fetch } = globalThis

/**
 * Stands in for `fetch`: it records payments, turnstile cards and fiscal receipts, plays the
 * devices itself, passes the rest on to the sandbox, and lets `faults` spoil the answer to a path.
 */
async function answerTo(path: string, init: RequestInit): Promise<Response> {
  // A request that already carries the address of the sandbox goes straight through, neither
  // recorded nor spoiled.
  if (path.startsWith(`http://${sandbox.address}`)) return fetch(path, init)
  const short = path.replace(/^.*(\/terminal|:\d+\/api)\/|\?.*$/g, '')
  // The till asks its server by relative paths, so a full URL that gets this far belongs to a
  // printer or the bridge.
  const isDevice = path.startsWith('http')
  // Recorded before any fault comes into play, so a request whose answer gets lost still counts as
  // sent.
  if (/^(pay|perco|fiscal\/fiscal)/.test(short)) {
    sent.push(short)
    lastBody = JSON.parse(String(init.body))
  }
  // Nothing is asked until this is called. A fault thereby decides whether the server hears of the
  // request at all, or only its answer goes missing.
  const answer = async () =>
    isDevice
      ? Promise.resolve(Response.json({ status: true }))
      : fetch(`http://${sandbox.address}${path}`, init)
  return (faults[short] ?? ((given) => given()))(answer)
}

/**
 * The server does its work, then the caller sees what `fetch` throws when the line breaks. A
 * payment treated this way is booked, though the till can't know it.
 */
const lost = async (answer: () => Promise<Response>) => {
  await answer()
  throw new TypeError('Failed to fetch')
}

beforeAll(async () => {
  sandbox = await startSandbox(clock)
  vi.stubGlobal('fetch', answerTo)
  // Node has no window, storage or location of its own; empty ones will do, and the storage
  // remembers nothing from one test to the next.
  vi.stubGlobal('window', {})
  const nothing = () => null
  const storage = { getItem: nothing, setItem: nothing, removeItem: nothing, clear: nothing }
  vi.stubGlobal('localStorage', storage)
  vi.stubGlobal('location', { href: 'http://till.example.com/' })
})
afterAll(() => {
  vi.unstubAllGlobals()
  sandbox.close()
})

beforeEach(async () => {
  faults = {}
  // Comes before the sign-in and `getState`, which read from this data. Tests change it freely,
  // and the next one finds receipt 1253 unpaid again.
  buildDemonstration(clock)
  otherTill = await sandbox.signIn('owner')
  // This till and the other one share a token; what sets them apart is that the other has no store
  // to keep up to date.
  useSession({
    accessToken: () => otherTill.token,
    refresh: async () => {},
    isRefreshing: () => false,
    end: () => {},
  })
  // Has to precede the first use of a store in the test, or that store would still be the one of
  // the test before.
  setActivePinia(createPinia())
  useAuthStore().$patch({ token: otherTill.token })
  // Wide enough not to be a phone, where a payment waits in `completed` to be confirmed and the
  // page isn't left by itself.
  useDeviceStore().setWidth(1440)
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  await terminal.getState()
  // `settingsKkm` is filled by `getState`, hence the order.
  useCafeStore().setPrinterEntity(terminal.settingsKkm)
  askReason = async () => true
  sent = []
  // The mock lives as long as the module, so calls of an earlier test would show up in `left`.
  replace.mockClear()
})

/**
 * Gives the user these permissions in cafe 1. Without it a test runs with no reasons demanded for
 * discounts.
 */
function hold(...slugs: string[]) {
  const permissions = slugs.map((slug) => ({ slug }))
  useUserStore().$patch({ user: { appointment: [{ cafeId: 1, permissions }] } } as object)
}

/** Opens the payment of the first tile. */
async function visit() {
  // The receipts must be there first: `usePrecheck` opens one while it is being set up.
  await terminal.precheck({ tileId: 1 })
  const printDrawnBill = async () => {}
  // Both questions get the same answer, so `askReason` also decides whether goods are given away.
  const confirmFree = () => askReason()
  // Watchers and timers need an owner, and there is no component here to be one.
  return effectScope().run(() =>
    usePrecheck({ askReason: () => askReason(), confirmFree, printDrawnBill }),
  )!
}

const notices = () => useDeviceStore().notifications.map(({ text }) => text)
const left = () => replace.mock.calls.map(([place]) => place.name)
/**
 * Bypasses the terminal store, so the till under test learns of the change only by asking the
 * server.
 */
const fromOtherTill = (path: string, body: object) =>
  otherTill.post(`/api/cafe/1/terminal/${path}`, body)

it('pays receipt after receipt, each on the register of its legal entity', async () => {
  await terminal.addPosition({ tileId: 1, menuId: massage, quantity: 1 })
  const precheck = await visit()
  const [first, second] = precheck.receiptIds
  expect(precheck.receipt?.receiptId).toBe(first)

  // Two presses at once count as one. If the second got through, the list below would hold a third
  // `pay/receipt/start`.
  await Promise.all([precheck.pay(), precheck.pay()])
  await vi.waitFor(() => expect(precheck.receipt?.receiptId).toBe(second))
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toEqual(['cafe-terminal-tile']))
  // Sorted, because the fiscal receipt of the first payment is printed while the second is already
  // being taken, and their requests may mix.
  await vi.waitFor(() =>
    expect(sent.toSorted()).toEqual([
      'fiscal/fiscal/1',
      'fiscal/fiscal/5',
      'pay/receipt/finish',
      'pay/receipt/finish',
      'pay/receipt/start',
      'pay/receipt/start',
    ]),
  )
})

const check = 'printer/1/check-connection'
const off = async () => Response.json({ status: false })

it('prints on a register that is back since the page was opened', async () => {
  // Set before the visit, since the register is looked for as soon as a receipt is opened.
  faults[check] = off
  const precheck = await visit()
  await vi.waitFor(() => expect(precheck.devices!.checked).resolves.toBeTruthy())
  expect(precheck.devices).toMatchObject({
    isRegisterConnected: false,
    registerFault: 'registerSilent',
  })
  faults = {}
  // Called by hand instead of waiting for the timer, which looks every five seconds.
  await lookForRegister(precheck.devices!)
  expect(precheck.devices).toMatchObject({ isRegisterConnected: true, registerFault: undefined })
  await precheck.pay()
  await vi.waitFor(() => expect(sent).toContain('fiscal/fiscal/1'))
})

it('knows at once that a legal entity has no register', async () => {
  useCafeStore().entityPrinters[0]!.kkmFiscalId = 0
  const { devices } = await visit()
  expect(devices).toMatchObject({ registerFault: 'registerMissing' })
})

/**
 * The device is never asked. The message in the body ends up as the reason in the notice to the
 * cashier.
 */
const refusal = async () => Response.json({ error: { message: 'Нет бумаги' } }, { status: 409 })

// Each row gives the path that fails, how it fails, the notice and the reports to the server. Only
// a plain refusal is reported as not printed, because only then is it certain.
it.each([
  ['is off', check, off, 'Нет соединения с фискальным ккм. Печать фискальных чеков невозможна', []],
  [
    'refuses',
    'fiscal/fiscal/1',
    refusal,
    'Фискальный чек не распечатан. Ошибка: Нет бумаги',
    [{ fiscalPrinted: false, fiscalAnswer: { receiptId: 1253 } }],
  ],
  // It may have printed: nobody is told that it hasn't.
  ['gives no answer', 'fiscal/fiscal/1', lost, 'Проверьте фискальный чек', []],
])('names the receipt when the register %s', async (_, path, fault, news, reports) => {
  const precheck = await visit()
  faults[path] = fault
  await precheck.pay()
  // `printFiscal` waits a second before it tells bad news, and `waitFor` gives up after one second
  // unless told otherwise.
  await vi.waitFor(() => expect(notices()).toContain(`#1253 · ${news}`), 3000)
  const isReport = (one: string) => one === 'pay/receipt/finish'
  await vi.waitFor(() => expect(sent.filter(isReport)).toHaveLength(reports.length))
  if (reports[0]) expect(lastBody).toMatchObject(reports[0])
})

it('lets a guest with a bracelet out before the fiscal receipt is printed', async () => {
  const { cafe } = useCafeStore()
  const bridge = { isActive: true, percoIntegration: true, ipAddress: 'http://bridge', port: 1 }
  Object.assign(cafe.cafeSettingsNfc, bridge)
  const guest = terminal.customers.find(({ clientId }) => clientId === 501)!
  // The bracelet has to be one that nobody wears yet.
  const worn = new Set(terminal.customers.map(({ nfcUid }) => nfcUid))
  const { nfcUid } = terminal.nfc.find((bracelet) => !worn.has(bracelet.nfcUid))!
  await terminal.customerSetNfc({ customerUid: guest.uid, nfcUid })
  const precheck = await visit()
  await precheck.pay()
  // Only the first three count, as the report of the fiscal receipt may have followed by now. The
  // bridge comes second because `takePayment` waits for the turnstile before it starts to print.
  await vi.waitFor(() =>
    expect(sent.slice(0, 3)).toEqual(['pay/receipt/start', 'perco/create', 'fiscal/fiscal/1']),
  )
})

it('charges whoever has laid his bracelet down for all that is his first', async () => {
  await terminal.addCustomer({ tileId: 1 })
  const { uid: customerUid } = terminal.customers.at(-1)!
  // Two legal entities, so two receipts for this guest.
  for (const menuId of [latte, massage]) {
    await terminal.addPosition({ customerUid, menuId, quantity: 1 })
  }
  // Read while the page is being set up, so it must be in place before `visit`.
  route.query = { customerUid }
  try {
    const precheck = await visit()
    const [others, ...his] = precheck.receiptIds
    expect(his).toHaveLength(2)
    // The others' receipt stands first in the list and is still paid last: `nextReceipt` prefers
    // those of the guest in the query.
    for (const id of [...his, others]) {
      await vi.waitFor(() => expect(precheck.receipt?.receiptId).toBe(id))
      await precheck.pay()
    }
  } finally {
    // The route is shared by the whole file; left as it is, later tests would open for this guest.
    route.query = {}
  }
})

it('says why a bill does not come out of the printer of a phone', async () => {
  // `isDrivenHere` then says no, and the bill ends in a notice instead of a request.
  Object.assign(useCafeStore().entityPrinters[0]!, { platform: 'phone' })
  const precheck = await visit()
  await precheck.printPrecheck()
  expect(notices().join()).toContain('Принтер пречеков настроен для приложения на телефоне')
})

it('prints the bill on a printer that was busy when the page was opened', async () => {
  faults['printer/2/check-connection'] = off
  const precheck = await visit()
  // The first check has to fail before the fault is lifted. Then `printPrecheck` finds the printer
  // marked as silent and asks it once more through `isBack`.
  await precheck.devices!.checked
  faults = {}
  await precheck.printPrecheck()
  expect(notices()).toContain('Чек отправлен на печать')
})

it('sends nothing that does not cover the receipt', async () => {
  const precheck = await visit()
  // Deposits are emptied first, so that the two accounts below are the whole payment.
  for (const { id } of precheck.receipt!.depositAccounts) {
    changePrecheck((copy) => changeAccountValue(copy, id, 0))
  }
  const [account, other] = precheck.receipt!.accounts
  changePrecheck((copy) => {
    // 500 against a total of 1330 leaves the 830 of the notice.
    copy.accounts.find(({ id }) => id === account!.id)!.value = 500
    copy.accounts.find(({ id }) => id === other!.id)!.value = 0
  })
  await precheck.pay()
  expect(sent).toEqual([])
  expect(notices()).toContain(`Сумма оплаты не равна сумме чека: не хватает ${money(830)}`)
})

it('never takes a payment twice whose answer was lost', async () => {
  const precheck = await visit()
  faults['pay/receipt/start'] = lost
  // With this the till can't find out either what has become of its payment, so the receipt stays
  // on screen.
  faults.receipts = lost
  await precheck.pay()
  expect(precheck.receipt).not.toBeNull()

  faults = {}
  // `takePayment` asks for the receipts before it sends anything, finds this one closed and stops.
  // That is why a single start is recorded below.
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
  expect(sent).toEqual(['pay/receipt/start'])
  expect(notices()).toContain('#1253 · Чек уже закрыт. Проверьте фискальный чек')
})

it('tells the server of the fiscal receipt as soon as the line is back', async () => {
  const precheck = await visit()
  // Fails once and removes itself. The server hears nothing of the first report, so the second one
  // is what reaches it.
  faults['pay/receipt/finish'] = async () => {
    faults = {}
    throw new TypeError('Failed to fetch')
  }
  await precheck.pay()
  const reports = () => sent.filter((one) => one === 'pay/receipt/finish')
  await vi.waitFor(() => expect(reports()).toHaveLength(2), 5000)
})

it('lets go of a receipt that turns out to be paid, without another press', async () => {
  const precheck = await visit()
  // 2000 given for 1330: the change is 670.
  changePrecheck((copy) => changeAccountValue(copy, 1, 2000))
  faults['pay/receipt/start'] = lost
  faults.receipts = lost
  await precheck.pay()
  faults = {}
  // Nobody presses again; the till keeps asking by itself, which takes longer than the usual
  // second.
  await vi.waitFor(() => expect(left()).toHaveLength(1), 5000)
  expect(notices()).toContain('#1253 · Чек уже закрыт. Проверьте фискальный чек')
  // The guest still waits for it.
  expect(notices()).toContain(`Сдача ${money(670)} · Чек #1253`)
})

it('shows anew what another till has changed, and takes that payment', async () => {
  const precheck = await visit()
  const { receiptId } = precheck.receipt!
  const before = precheckSums(precheck.receipt!).sellingSum
  // Taken out of payment, added to and put back under the same id, so this till still shows the
  // old sum.
  await fromOtherTill('prepay/receipt/cancel', { receiptIds: [receiptId] })
  await fromOtherTill('menu/add', { receiptId, menuId: latte, quantity: 1, quantityInPercent: 100 })
  await fromOtherTill('prepay/receipt', { receiptIds: [receiptId] })

  // This press doesn't go through. It brings the receipt in as it now stands, 260 dearer, and the
  // cashier has to press again for the new sum.
  await precheck.pay()
  expect(precheckSums(precheck.receipt!).sellingSum).toBe(before + 260)
  expect(notices()).toContain('Чек изменился. Проверьте сумму')
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
})

it('lets go of a receipt whose payment another till has taken back', async () => {
  const precheck = await visit()
  await fromOtherTill('prepay/receipt/cancel', { receiptIds: precheck.receiptIds })
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
  expect(notices()).toContain('Расчёт этого чека отменён на другом устройстве')
})

// In the second row the question about the receipts fails too, so the till learns only later that
// its own cancellation went through.
it.each([
  ['at once', {}],
  ['when the line is back', { receipts: lost }],
])('leads back from a payment that was cancelled here without an answer, %s', async (_, line) => {
  const precheck = await visit()
  faults = { 'prepay/receipt/cancel': lost, ...line }
  await precheck.cancel()
  faults = {}
  await vi.waitFor(() => expect(left()[0]).toBe('cafe-terminal-tile'), 5000)
  // `expectCancelled` has noted the receipt, so its disappearance isn't blamed on another till.
  expect(notices().join()).not.toContain('на другом устройстве')
})

it('sees without a press what other tills do to deposit and receipt', async () => {
  const precheck = await visit()
  const paid = () => precheck.receipt!.depositAccounts[0]!.value
  expect(paid()).toBe(1330)
  // The deposit covered all 1330 before. With 1400 withdrawn, 100 of it can still be paid from, so
  // the guest held 1500.
  const change = { clientId: 501, financeId: 1, operation: 'withdraw', depositAmount: 1400 }
  await fromOtherTill('customer/client/deposit', change)
  // Asks at once what the till would otherwise learn in its own time.
  await terminal.followReceipts()
  expect(paid()).toBe(100)
  expect(notices()).toContain('Чек изменился. Проверьте сумму')

  const { receiptId } = precheck.receipt!
  const accounts = [{ id: 1, value: 1330 }]
  await fromOtherTill('pay/receipt/start', { precheckReceipt: { receiptId, accounts } })
  await terminal.followReceipts()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
  expect(notices()).toContain(`#${receiptId} · Чек закрыт на другом устройстве`)
})

it('spends a deposit once', async () => {
  const guest = terminal.customers.find(({ clientId }) => clientId === 501)!
  const [line] = terminal.linesOfCustomer(guest.uid)
  await fromOtherTill('customer/client/deposit', {
    clientId: 501,
    financeId: 1,
    operation: 'withdraw',
    depositAmount: 1000,
  })
  await terminal.precheckSelling(line!.merged)
  const precheck = await visit()
  const depositsOf = () => precheck.receipts.map(({ depositAccounts }) => depositAccounts[0]?.value)
  // Each receipt gets its split only when it is opened. Going backwards leaves the first one open,
  // ready to be paid.
  for (const id of precheck.receiptIds.toReversed()) precheck.open(id)
  const [first, second] = depositsOf()
  // Only 500 is left of the deposit, and the two receipts together count on more than that.
  expect(first! + second!).toBeGreaterThan(500)

  await precheck.pay()
  await vi.waitFor(() => expect(depositsOf()).toEqual([500 - first!]))
  // Covers the end of the payment and the 700 ms in which a new receipt is only to be read.
  await vi.waitFor(() => expect(precheck.isBusy).toBe(false))
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
})

it('writes bonuses off once', async () => {
  const guest = terminal.customers.find(({ clientId }) => clientId === 501)!
  await fromOtherTill('customer/client/add', { ...guest.client, bonusBalance: 100 })
  await terminal.precheckSelling(terminal.linesOfCustomer(guest.uid)[0]!.merged)
  const precheck = await visit()
  // 90 on each of two receipts, while the guest has 100 in all.
  for (const id of precheck.receiptIds.toReversed()) {
    precheck.open(id)
    changePrecheck((copy) => changeDiscountPayedBonus(copy, 90))
  }
  await precheck.pay()
  // Taken from the guest's record after the payment; the second receipt may write off no more than
  // this.
  const left = terminal.customers.find(({ clientId }) => clientId === 501)!.client!.bonusBalance
  expect(precheck.receipts.map((one) => one.discountPayedBonus)).toEqual([left])
  await vi.waitFor(() => expect(precheck.isBusy).toBe(false))
  await precheck.pay()
  expect(precheck.receipts).toEqual([])
})

it('gives the guest his next step as soon as a payment has taken him there', async () => {
  const { body } = await otherTill.get('/api/cafe/1/loyalty')
  const program = body.loyaltyPrograms.find(({ id }: { id: number }) => id === 3)
  const guest = terminal.customers.find(({ clientId }) => clientId === 501)!
  // The higher step is put 500 above what he has bought so far, so paying the first receipt of
  // 1330 carries him over it.
  const bought = Number(guest.client!.loyaltyBillSum)
  await otherTill.post('/api/cafe/1/loyalty/add', {
    ...program,
    discountConditions: [
      { purschaseAt: 0, percent: 3 },
      { purschaseAt: bought + 500, percent: 10 },
    ],
  })
  await fromOtherTill('customer/client/add', { ...guest.client, loyaltyId: 3 })
  await terminal.addPosition({ customerUid: guest.uid, menuId: massage, quantity: 1 })
  await terminal.getState()
  const precheck = await visit()
  // Opened before anything is paid, so both are reckoned at the lower step: 3 percent of 2600 is
  // 78. After the payment it is 10 percent, 260.
  for (const id of precheck.receiptIds.toReversed()) precheck.open(id)
  expect(precheck.receipts[1]!.discountLoyalty).toBe(78)
  await precheck.pay()
  await vi.waitFor(() => expect(precheck.receipt?.discountLoyalty).toBe(260))
  await vi.waitFor(() => expect(precheck.isBusy).toBe(false))
  await precheck.pay()
  expect(precheck.receipts).toEqual([])
})

it('takes the first guest with a name for the payer', async () => {
  const [named, unnamed] = [501, null].map((id) =>
    terminal.customers.find(({ clientId }) => clientId === id)!,
  )
  const precheck = await visit()
  // The nameless guest comes first and no payer is set, so the choice can't come from the order of
  // the list.
  const receipt = { ...precheck.receipt!, customers: [unnamed!, named!], customerToPrecheck: null }
  expect(calculated(receipt, offerPayment).customerToPrecheck).toMatchObject({ uid: named!.uid })
})

it('comes with the payer and his discount, whatever is shown, and keeps the choice', async () => {
  const guest = terminal.customers.find(({ clientId }) => clientId === 501)!
  await terminal.addPosition({ customerUid: guest.uid, menuId: massage, quantity: 1 })
  await fromOtherTill('customer/client/add', { ...guest.client, loyaltyId: 2 })
  await terminal.getStateReceipts()
  const precheck = await visit()
  const [first, second] = precheck.receiptIds
  expect(precheck.receipt).toMatchObject({ customerToPrecheck: { uid: guest.uid } })
  expect(precheck.receipt!.discountLoyalty).toBeGreaterThan(0)
  expect(precheck.receipts[1]!.discount).toBe(0)
  // The second receipt hasn't been opened and carries no discount yet; this is what it will get
  // once it is.
  expect(expectedDiscount(precheck.receipts[1]!)).toBe(260)

  // A choice made by hand marks the receipt as touched, so `prepare` offers nothing anew when it
  // is opened again.
  changePrecheck((copy) => setPayer(copy, null))
  precheck.open(second!)
  precheck.open(first!)
  expect(precheck.receipt).toMatchObject({ customerToPrecheck: null, discount: 0 })
})

it('can be paid as soon as there is an account for it', async () => {
  const { body } = await otherTill.get('/api/cafe/1/settings/finance')
  // Shows or hides the accounts of legal entity 1 at the till.
  const show = (isShown: boolean) =>
    Promise.all(
      body.finance
        .filter((account: { legalEntityId: number }) => account.legalEntityId === 1)
        .map((account: object) =>
          otherTill.post('/api/cafe/1/settings/finance/update', { ...account, showInPos: isShown }),
        ),
    )
  const precheck = await visit()
  await show(false)
  // The till learns of it by the refusal.
  await precheck.pay()
  await vi.waitFor(() => expect(precheck.failure).toContain('Не найдены аккаунты для расчета'))
  await show(true)
  // The account is back, but the till has to ask for its terms before it knows. Then the receipt
  // is prepared again and the failure is cleared.
  await terminal.followTerms(0)
  await vi.waitFor(() => expect(precheck.failure).toBe(''))
  await precheck.pay()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
})

it('offers an account that was made during one payment in the next', async () => {
  const { body } = await otherTill.get('/api/cafe/1/settings/finance')
  const card = body.finance.find(({ id }: { id: number }) => id === 2)
  await otherTill.post('/api/cafe/1/settings/finance/add', { ...card, posName: 'СБП' })
  const names = ({ receipt }: Awaited<ReturnType<typeof visit>>) =>
    receipt!.accounts.map(({ posName }) => posName)
  const first = await visit()
  // No request is made for it here: `usePrecheck` itself asks for the terms when the page opens.
  await vi.waitFor(() => expect(terminal.finance.at(-1)!.posName).toBe('СБП'))
  // What is paid already stays as it was put together.
  expect(names(first)).not.toContain('СБП')
  expect(names(await visit())).toContain('СБП')
})

/**
 * Answers without passing the request on, so nothing is booked, and the till knows that for
 * certain.
 */
const refused = async () => Response.json({}, { status: 422 })

it('gives nothing away by a slip', async () => {
  const precheck = await visit()
  // Without the permission no reason is wanted, so this is the answer to `confirmFree`, given
  // before any discount is set.
  askReason = async () => false
  await precheck.closeWithoutPay()
  expect(sent).toEqual([])
  expect(precheck.receipt!.discount).toBe(0)
})

it.each([
  ['the cashier thinks better of it', false],
  ['the server refuses', true],
])('gives nothing away when %s', async (_, isConfirmed) => {
  // With this permission `confirmFree` is skipped and the reason is asked for instead, when the
  // discount is already on the receipt.
  hold('terminal_operation_dangerous_receipt_close_without_pay_comment')
  const precheck = await visit()
  // Kept as text, because `undo` writes the old amounts back onto the very same record.
  const before = JSON.stringify(precheck.receipt)
  askReason = async () => {
    // Proves that there was something to undo; otherwise the comparison at the end would say
    // little.
    expect(precheck.receipt!.discount).toBe(precheckSums(precheck.receipt!).sellingSum)
    return isConfirmed
  }
  faults['pay/receipt/start'] = refused
  await precheck.closeWithoutPay()
  expect(sent).toHaveLength(isConfirmed ? 1 : 0)
  expect(JSON.stringify(precheck.receipt)).toBe(before)
})

it('asks for the reason of a discount by hand, once', async () => {
  hold('terminal_operation_dangerous_receipt_self_discount_comment')
  const precheck = await visit()
  changePrecheck((copy) => changeDiscount(copy, 30))
  const asked = vi.fn(async () => false)
  askReason = asked
  await precheck.pay()
  expect(sent).toEqual([])

  // With a comment on the receipt the question is left out, so the second payment goes through
  // although `asked` would still say no.
  precheck.receipt!.discountComment = 'Долго ждали'
  await precheck.pay()
  expect(asked).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(left()).toHaveLength(1))
})
