// @vitest-environment node
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { useSession } from '@/core/http/http'
import { startSandbox } from '../../../sandbox/testing'
import { makeBooking } from './bookings/bookings'
import { getDefaultAccount, precheckSums } from '@/domain/payment/precheck'
import { saleIdsOf } from './sales'
import { useTerminalStore } from './store'

// Every operation against the server's stand-in: the paths and bodies are an agreement with it.

let sandbox: Awaited<ReturnType<typeof startSandbox>>
/**
 * Made anew before each test, but the server behind it runs for the whole file: what one test
 * books, the next one finds on the floor.
 */
let terminal: ReturnType<typeof useTerminalStore>
/** What becomes of the next deed: it never reaches the server, or its answer is lost. */
let fate: 'never came' | 'lost' | undefined

beforeAll(async () => {
  // Months count from zero in `Date.UTC`, so the 4 means May.
  sandbox = await startSandbox(Date.UTC(2026, 4, 20, 9, 10))
  const { token } = await sandbox.signIn('owner')
  useSession({
    accessToken: () => token,
    refresh: async () => {},
    isRefreshing: () => false,
    end: () => {},
  })
  // Taken before the global is replaced; the replacement would otherwise call itself without end.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (path: string, init: RequestInit) => {
    // A fate meets only a POST. The GETs by which the floor is looked at afterwards go through and
    // tell what the server really has.
    const happens = init.method === 'POST' ? fate : undefined
    // Used up before the request goes out, so that it strikes one POST alone and whatever follows
    // is answered as usual.
    if (happens) fate = undefined
    if (happens === 'never came') throw new TypeError('Failed to fetch')
    // The app asks by bare paths, which Node's `fetch` refuses; they are completed with the
    // sandbox's address. The answer is awaited before it is dropped as lost, so by then the server
    // has dealt with the request.
    const answer = await fetch(new URL(path, `http://${sandbox.address}`), init)
    if (happens === 'lost') throw new TypeError('Failed to fetch')
    return answer
  })
})
afterAll(() => {
  vi.unstubAllGlobals()
  sandbox.close()
})
beforeEach(async () => {
  setActivePinia(createPinia())
  terminal = useTerminalStore()
  // The cafe comes before the reading: a change of cafe starts a new visit at once, and a snapshot
  // asked for in the visit before would be dropped.
  terminal.setCafeId(1)
  await terminal.getState()
})

/**
 * Looks in the present picture with each call. In spite of the `!` it gives undefined for a tile
 * without a guest, and some tests expect just that.
 */
const guestOn = (tileId: number) => terminal.customers.find((one) => one.tileId === tileId)!

it('seats a guest, sells, moves, prints and removes', async () => {
  await terminal.addCustomer({ tileId: 3 })
  const { uid: customerUid, receiptId } = guestOn(3)
  const coffee = { receiptId: receiptId[0], customerUid, menuId: 107, quantity: 1 }
  await terminal.addPosition(coffee)
  await terminal.addPosition(coffee)
  const [line] = terminal.linesOfCustomer(customerUid)
  expect(line).toMatchObject({ quantity: 2, isPrinted: false, printDepartment: true })

  await terminal.sellingPrintUpdate(line!.merged)
  expect(terminal.linesOfCustomer(customerUid)[0]!.mergedWithQuantity[0]!.isPrinted).toBe(1)
  // One of the two sales only. Moved to nobody within the same receipt, it parts from the guest's
  // line: the receipt then has two lines of one piece, and removing that sale leaves one.
  const [sale] = line!.merged
  await terminal.sellingReplace({
    saleId: terminal.linesOfCustomer(customerUid)[0]!._id,
    mergedSaleIds: [sale!],
    receiptId: receiptId[0]!,
    customerUid: null,
  })
  expect(terminal.linesOfReceipt(receiptId[0]!)).toHaveLength(2)
  await terminal.sellingRemove({ mergedSaleIds: [sale!] })
  expect(terminal.linesOfReceipt(receiptId[0]!)).toHaveLength(1)

  await terminal.customerIdent({ customerUid, clientId: 510 })
  expect(guestOn(3).clientId).toBe(510)
  await terminal.customerDeident(customerUid)
  const worn = new Set(terminal.customers.map((customer) => customer.nfcUid))
  const { nfcUid } = terminal.nfc.find((bracelet) => !worn.has(bracelet.nfcUid))!
  await terminal.customerSetNfc({ customerUid, nfcUid })
  expect(guestOn(3)).toMatchObject({ clientId: null, nfcUid })
  await terminal.customerUnsetNfc(customerUid)

  // Sent as a move to no tile. The guest stays on the floor, so the next move can still find him
  // by his uid.
  await terminal.customerDetachFromTile({ customerUid })
  expect(guestOn(3)).toBeUndefined()
  await terminal.customerRelocate({ customerUid, tileId: 5 })
  expect(terminal.departmentOfTile(5)!.tiles.find(({ id }) => id === 5)!.status).toBe('busy')
  await terminal.removeCustomer({ customerUid, comment: 'Ушёл' })
  expect(guestOn(5)).toBeUndefined()
})

it('shows the floor as it is after a refusal', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
  await terminal.addPosition({ tileId: 7, menuId: 105, quantity: 1 })
  const [line] = terminal.selling.filter((one) => one.tileId === 7)
  const till = await sandbox.signIn('manager')
  // Posted past the store, as another till would do it: this terminal still shows the line and
  // tries to move what the server no longer has.
  await till.post('/api/cafe/1/terminal/menu/delete', { mergedSaleIds: line!.merged, comment: '' })
  const move = { mergedSaleIds: line!.merged, receiptId: line!.receiptId, customerUid: null }
  await expect(terminal.sellingReplace({ saleId: line!._id, ...move })).rejects.toThrow()
  // The refusal is thrown while the new look at the floor is still waiting in the queue, so the
  // line goes a little after the rejection.
  await vi.waitFor(() => expect(terminal.selling.some((one) => one.tileId === 7)).toBe(false))
})

/** Seconds pass while it works, but nobody waits for them. */
async function hurried(work: () => Promise<unknown>) {
  // `setInterval` isn't among the faked timers and goes on in real time: every 10 ms it lets 200
  // ms pass for the code under test, so a pause of 3000 ms is over after 15 ticks, about 150 ms.
  const clock = setInterval(() => vi.advanceTimersByTime(200), 10)
  // `performance` is faked along with `setTimeout`, so that time measured by it passes as fast as
  // the pauses do.
  vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] })
  try {
    await work()
  } finally {
    vi.useRealTimers()
    clearInterval(clock)
  }
}

it('a deed has failed when it never came, and not when only its answer was lost', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  await terminal.addCustomer({ tileId: 3 })
  const { uid: customerUid, receiptId } = guestOn(3)
  const coffee = { receiptId: receiptId[0], customerUid, menuId: 107, quantity: 1 }
  await terminal.addPosition(coffee)
  await terminal.addPosition(coffee)
  const worn = new Set(terminal.customers.map((customer) => customer.nfcUid))
  const { nfcUid } = terminal.nfc.find((bracelet) => !worn.has(bracelet.nfcUid))!
  const guest = () => terminal.customers.find(({ uid }) => uid === customerUid)!
  // By receipt and not by guest, so that sales which belong to nobody are found too.
  const lines = () => terminal.selling.filter((line) => guest().receiptId.includes(line.receiptId))
  const coupon = guestOn(1).coupons.find((one) => !one.dateWriteOff)!
  const takeBack = () => terminal.precheckCancel(guest().receiptId)
  // The order matters, as a deed starts from what those before it have left: the bracelet is taken
  // off before a new guest gets it, and a payment is taken back before the next is asked for.
  // Guests, receipts and lines are looked up when the deed runs, not when the list is made.
  const deeds: (() => Promise<unknown>)[] = [
    () => terminal.customerIdent({ customerUid, clientId: 512 }),
    () => terminal.customerDeident(customerUid),
    () => terminal.customerSetNfc({ customerUid, nfcUid }),
    () => terminal.customerUnsetNfc(customerUid),
    () => terminal.customerDetachFromTile({ customerUid }),
    () => terminal.customerRelocate({ customerUid, tileId: 7 }),
    () => terminal.precheckTile(7),
    takeBack,
    () => terminal.precheckCustomers([customerUid]),
    takeBack,
    () => terminal.precheckReceipt(guest().receiptId),
    takeBack,
    () => terminal.precheckSelling(saleIdsOf(lines()).slice(1)),
    takeBack,
    () =>
      terminal.sellingReplace({
        saleId: '',
        mergedSaleIds: saleIdsOf(lines()),
        receiptId: guest().receiptId[0]!,
        customerUid: null,
      }),
    () => terminal.addCustomer({ tileId: 7, nfcUid }),
    () =>
      terminal.couponWriteOff({ customerUid: guestOn(1).uid, couponId: coupon.id, menuId: 107 }),
  ]
  // Each deed runs twice. The first time nothing reaches the server, so the second finds the floor
  // unchanged and can do the same thing in earnest.
  for (const deed of deeds) {
    fate = 'never came'
    // The source of the deed serves as the message, to tell which one of the list has failed.
    await hurried(() => expect(deed(), String(deed)).rejects.toThrow())
    // Notices of the expected failure go, so that those counted below can only come from the
    // second run.
    useDeviceStore().notifications = []
    fate = 'lost'
    await deed()
    // A used-up fate proves that a POST was really sent and its answer lost; without that check, a
    // deed that sent nothing would pass as well.
    expect([fate, useDeviceStore().notifications]).toEqual([undefined, []])
  }
})

it('puts a tile into payment, takes it back, and closes it', async () => {
  await terminal.precheck({ tileId: 1 })
  terminal.precheckPrepare({ tileId: 1 })
  await terminal.precheckCancel(terminal.precheckReceipts[0]!.receiptId)
  terminal.precheckPrepare({ tileId: 1 })
  // `precheckPrepare` fills the list from the floor as it stands: after the cancelling, tile 1 has
  // nothing in payment.
  expect(terminal.precheckReceipts).toEqual([])

  await terminal.precheck({ tileId: 1 })
  terminal.precheckPrepare({ tileId: 1 })
  const { receiptId } = terminal.precheckReceipts[0]!
  terminal.setActivePrecheckReceipt(receiptId)
  const receipt = terminal.activePrecheckReceipt!
  // The whole sum goes to one account, so nothing is left unpaid.
  getDefaultAccount(receipt).value = precheckSums(receipt).sellingSum
  terminal.updatePrecheckReceipt({ receiptId, customerToPrecheck: guestOn(1) })
  const data = await terminal.precheckPayStart({ precheckReceipt: receipt, billFiscal: null })
  // `precheckPayStart` only hands the answer over. Until it is taken in here, the floor goes on
  // showing the receipt.
  terminal.takeAnswer({ data })
  terminal.removePrecheckReceipt(receiptId)
  expect(terminal.activePrecheckReceipt).toBeNull()
  expect(terminal.receipts.some((one) => one.id === receiptId)).toBe(false)
  // Tries again after a pause when there is no connection or the sign-in has run out, and throws
  // on any other refusal; that it resolves means the server has accepted it.
  await terminal.precheckPayFinish({ receiptId, fiscalAnswer: {}, fiscalPrinted: true })
})

it('keeps the bookings', async () => {
  const id = await terminal.bookingCreate(makeBooking({ name: 'Анна', tileId: 8 }))
  const booking = () => terminal.booking.find((one) => one.id === id)!
  await terminal.bookingAccept(booking())
  expect(booking().status).toBe(1)
  await terminal.bookingDecline(booking())
  // Sends the booking as it is after the declining, so the status of 0 has to outlast the change
  // of the number of people.
  await terminal.bookingUpdate({ ...booking(), howManyPeople: 3 })
  expect(booking()).toMatchObject({ status: 0, howManyPeople: 3 })
  await terminal.bookingSitTable({ booking: booking(), cafeId: 1 })
  await vi.waitFor(() => expect(guestOn(8)).toMatchObject({ fio: 'Анна' }))
  await terminal.bookingRemove(booking())
  expect(booking()).toBeUndefined()
})

it('finds the positions of a coupon and writes it off', async () => {
  // Searched for by what is still unused, because an earlier test has written off a coupon on this
  // same server.
  const holder = terminal.customers.find((one) =>
    one.coupons.some((coupon) => !coupon.dateWriteOff),
  )!
  const couponId = holder.coupons.find((coupon) => !coupon.dateWriteOff)!.id
  expect(terminal.getCouponPositionById(couponId)).toEqual([])
  await terminal.getCouponPositionList({ couponId, search: '', skip: 0, limit: 50 })
  const [position] = terminal.getCouponPositionById(couponId)
  await terminal.couponWriteOff({ customerUid: holder.uid, couponId, menuId: position!.id })
  const lines = terminal.linesOfCustomer(holder.uid)
  expect(lines.some((line) => line.coupon?.id === couponId)).toBe(true)
})

it('remembers which bracelets hold a pass when it loads anew', async () => {
  // Set in the store alone; the server isn't told. The new snapshot must therefore take it over
  // from the bracelets known before, and leave the second one without any.
  terminal.nfc[0]!.outsideId = 7
  await terminal.getState()
  expect(terminal.nfc.map(({ outsideId }) => outsideId).slice(0, 2)).toEqual([7, null])
})

it('opens and closes shifts', async () => {
  const own = () => terminal.shift.shiftUser[0]!
  await terminal.closeUserShift(own().id)
  expect(own().closeShift).not.toBeNull()
  await terminal.openUserShift(own().id)
  expect(own().closeShift).toBeNull()
  // A copy, because the answers to the operations inside change the receipts while the loop runs.
  // It clears the server's floor of receipts, so a test that needs some has to stand before this
  // one.
  for (const { id } of [...terminal.receipts]) {
    await terminal.precheckCancel(id)
    await terminal.receiptRemove({ receiptId: id, comment: '' })
  }
  await terminal.closeCafeShift()
  expect(terminal.shift.shiftCafe.status).toBe('closed')
  await terminal.openCafeShift()
  expect(terminal.shift.shiftCafe.status).toBe('opened')
})

it('reads prices, accounts and loyalty terms again after a while, but not with every look', async () => {
  const terms = terminal.loyaltyPrograms
  await terminal.followTerms()
  // `toBe` compares identity. The snapshot was read in `beforeEach`, less than the minute that
  // `followTerms` lets pass, so the very same array has to be there.
  expect(terminal.loyaltyPrograms).toBe(terms)

  // Only the clock is put forward, by 120,000 ms against the limit of 60,000; timers stay real, so
  // the request can run its course.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 60_000 })
  await terminal.followTerms().finally(() => vi.useRealTimers())
  expect(terminal.loyaltyPrograms).not.toBe(terms)
  // Another array with equal contents: the terms were read again, though nothing in them has
  // changed.
  expect(terminal.loyaltyPrograms).toEqual(terms)
})
