/*
 * Drives the terminal store through a stubbed `fetch` whose answers each test gives by hand, so
 * that it can look at the floor while a request is still out. `calls` holds the requests in the
 * order they were sent; `take` goes round the network and hands an answer straight to the store.
 * The groups cover the order of requests, what an answer does to lines and selection, changes that
 * show before the server agrees, and what a pre-check bills. Every test begins with new stores,
 * cafe 1 and an empty `calls`, so `calls[1]` is the second request of that test alone.
 */
import { setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createStores, resetScope } from '@/core/stores'
import { makeMenuPosition } from '@/domain/menu/priceList'
import { makeCustomer, makeReceipt, type SaleLine } from './records'
import type { TerminalUpdate } from './snapshot'
import { useTerminalStore } from './store'

interface Call {
  path: string
  body: Record<string, unknown>
  answer(data?: object, status?: number): void
}

/** Requests that still wait for the test to answer them. */
let calls: Call[]
let terminal: ReturnType<typeof useTerminalStore>

/**
 * `given` is spread last and nothing is worked out again: `sale(1, { quantity: 3 })` still has an
 * amount of 100 and a single merged sale. A test that looks at sums or splits has to pass the
 * matching fields itself.
 */
const sale = (id: number, given: Partial<SaleLine> = {}): Partial<SaleLine> => ({
  id,
  menuId: 5,
  receiptId: 70,
  quantity: 1,
  price: 100,
  amount: 100,
  merged: [id],
  mergedWithQuantity: [{ saleId: id, quantity: 1, isPrinted: 1 }],
  ...given,
})
/**
 * Department 3 is the one that menu position 5 belongs to, and its printer is on, so lines of that
 * position have somewhere to be printed.
 */
const floor = (...sales: Partial<SaleLine>[]): TerminalUpdate => ({
  receipts: [],
  customers: [],
  department: [{ id: 3, printer: { id: 1, ip: '', port: '', status: 1 } }],
  // An answer is always new data.
  sales: structuredClone(sales),
})
const take = (...sales: Partial<SaleLine>[]) => terminal.takeAnswer({ data: floor(...sales) })
/**
 * A timeout runs after the promise callbacks that are ready by then, so whatever a store could do
 * without a further answer has been done, and its next request stands in `calls`.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

beforeEach(() => {
  calls = []
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The promise stays open until the test calls `answer`. Without arguments that is an empty floor
  // with status 200.
  vi.stubGlobal('fetch', (path: string, { body }: { body?: string }) => {
    return new Promise((resolve) => {
      const answer = (data: object = floor(), status = 200) =>
        resolve(new Response(JSON.stringify(data), { status }))
      calls.push({ path, body: JSON.parse(body ?? '{}'), answer })
    })
  })
  const stores = createStores()
  // Pinia applies its plugins only once an app has installed it, so this has to come before the
  // first store is made.
  createApp({}).use(stores)
  setActivePinia(stores)
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  // The default sale is of menu position 5, which makes this its department and price. Position 6
  // is left out on purpose of no test: a line of it finds no department.
  terminal.menuPosition = [makeMenuPosition({ id: 5, price: 100, departmentId: [3] })]
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('requests for the picture', () => {
  it('go out one after the other, also after a refusal', async () => {
    const refused = terminal.addPosition({ menuId: 5, quantity: 1 })
    const removal = terminal.receiptRemove({ receiptId: 70, comment: '' })
    // The handler is attached before the refusal is given; otherwise the rejection would for a
    // moment have nobody to catch it and fail the run.
    const failure = expect(refused).rejects.toThrow('Чек уже в расчёте')
    await settled()
    expect(calls.map((call) => call.path)).toEqual(['/api/cafe/1/terminal/menu/add'])
    calls[0]!.answer({ error: { message: 'Чек уже в расчёте' } }, 409)
    await failure
    await settled()
    // Another till may have changed the floor.
    expect(calls[1]!.path).toBe('/api/cafe/1/terminal/receipts')
    calls[1]!.answer()
    await settled()
    expect(calls[2]!.path).toBe('/api/cafe/1/terminal/receipt/delete')
    calls[2]!.answer(floor(sale(1)))
    await removal
    expect(terminal.selling).toHaveLength(1)
  })

  it('write nothing over another cafe, and wait for no answer that was dropped with it', async () => {
    void terminal.getStateReceipts()
    const sold = terminal.addPosition({ menuId: 5, quantity: 1 })
    await settled()
    // The first request is left without an answer for good. If the queue still waited for it after
    // the reset, the sale behind it would never be sent.
    resetScope('cafe')
    terminal.setCafeId(2)
    await settled()
    // The sale was pressed in the first cafe, and is made there.
    expect(calls.map((call) => call.path)).toEqual([
      '/api/cafe/1/terminal/receipts',
      '/api/cafe/1/terminal/menu/add',
    ])
    calls[1]!.answer(floor(sale(1)))
    await sold
    // The answer does hold sale 1, but it is the first cafe's, and the store shows the second by
    // now.
    expect(terminal.selling).toEqual([])
    void terminal.getStateReceipts()
    await settled()
    expect(calls[2]!.path).toBe('/api/cafe/2/terminal/receipts')
  })
})

describe('an answer', () => {
  it('leaves no line selected, but keeps the records of unchanged lines', () => {
    take(sale(1), sale(2))
    const [first, second] = terminal.selling
    terminal.selectSelling({ item: first! })
    take(sale(1), sale(2, { quantity: 2, amount: 200 }))
    expect(terminal.selling[0]).toBe(first)
    expect(terminal.selling[1]).not.toBe(second)
    expect(terminal.selectedSelling).not.toContain(terminal.selling[0]!.uid)
  })

  it('to a sale lets nobody’s choice go', async () => {
    take(sale(1), sale(2))
    terminal.selectSelling({ item: terminal.selling[1]! })
    void terminal.addPosition({ menuId: 5, quantity: 1 })
    await settled()
    calls[0]!.answer(floor(sale(1, { quantity: 2, merged: [1, 3] }), sale(2)))
    await settled()
    expect(terminal.selectedSelling).toEqual([terminal.selling[1]!.uid])
  })

  it('gives a running line a new record, so that its time is drawn anew', () => {
    take(sale(1, { priceTypeId: 2 }))
    const [line] = terminal.selling
    take(sale(1, { priceTypeId: 2 }))
    expect(terminal.selling[0]).not.toBe(line)
  })

  it('makes what was just sold wait for its ticket, and all that waited before', () => {
    const marks = () => terminal.selling.map((line) => [line.isPrinted, line.printAmount])
    take(sale(1, { quantity: 3 }), sale(2, { menuId: 6 }))
    expect(marks()).toEqual([
      [true, 3],
      [true, 1],
    ])
    terminal.takeAnswer({
      data: floor(sale(1, { quantity: 4 }), sale(2, { menuId: 6 }), sale(3)),
      printSellingId: 5,
    })
    const waiting = [
      [false, 3],
      [true, 1],
      [false, 0],
    ]
    expect(marks()).toEqual(waiting)
    take(sale(1, { quantity: 4 }), sale(2, { menuId: 6 }), sale(3))
    expect(marks()).toEqual(waiting)
    expect(terminal.selling.map((line) => line.printDepartment)).toEqual([true, false, true])
  })

  // Both guests are on receipt 70 when payment is prepared. The next answer knows only `b`, now
  // with a name, so the receipt in payment has to lose `a` and take over the name.
  it('takes guests who have left off the receipts in payment', () => {
    const receipt = makeReceipt({ id: 70, tileId: 1, readyToPay: true })
    const guest = (uid: string, fio = '') => ({ uid, fio, receiptId: [70] })
    const data = { ...floor(), receipts: [receipt], customers: [guest('a'), guest('b')] }
    terminal.takeAnswer({ data })
    terminal.precheckPrepare({ tileId: 1 })
    terminal.takeAnswer({ data: { ...floor(), customers: [guest('b', 'Анна')] } })
    expect(terminal.precheckReceipts[0]!.customers).toMatchObject([{ uid: 'b', fio: 'Анна' }])
  })
})

describe('a change that shows at once', () => {
  it('puts a refused move back', async () => {
    take(sale(1, { customerUid: 'a' }))
    const [line] = terminal.selling
    const target = { mergedSaleIds: [1], receiptId: 71, customerUid: null }
    // The line is changed in place, so the same `line` shows the move before any request is
    // answered and the old values after the 422. `saleId` only finds the line and isn't sent.
    const moved = terminal.sellingReplace({ saleId: line!._id, ...target })
    expect(line).toMatchObject({ receiptId: 71, customerUid: null })
    await settled()
    expect(calls[0]!.body).toEqual(target)
    calls[0]!.answer({}, 422)
    await expect(moved).rejects.toThrow()
    expect(line).toMatchObject({ receiptId: 70, customerUid: 'a' })
  })

  // The first call parts sales 2 and 3 from sale 1, the second parts 3 from 2. The second still
  // names sale 1, although sale 3 has left that line, so the part has to be found by the sales it
  // holds. 300 for 3 pieces ends as three lines of 100.
  it('splits the part that holds the sales, also when it was split off before', () => {
    const mergedWithQuantity = [1, 2, 3].map((saleId) => ({
      saleId,
      quantity: 1,
      isPrinted: 0 as const,
    }))
    take(sale(1, { quantity: 3, amount: 300, mergedWithQuantity }))
    terminal.splitSelling({ saleId: 1, mergedWithQuantity: mergedWithQuantity.slice(1) })
    terminal.splitSelling({ saleId: 1, mergedWithQuantity: mergedWithQuantity.slice(2) })
    expect(terminal.selling.map((line) => [line.quantity, line.amount])).toEqual([
      [1, 100],
      [1, 100],
      [1, 100],
    ])
    expect(() => terminal.splitSelling({ saleId: 9, mergedWithQuantity: [] })).toThrow(
      'Not found selling',
    )
  })
})

describe('a pre-check', () => {
  const customer = makeCustomer({ uid: 'a' })
  // Each choice gives a title, what to select, the end of the path and the body expected. The
  // first selects a receipt as well as a guest to show which of them wins.
  const choices: [string, () => void, string, object][] = [
    [
      'guests before all else',
      () => {
        terminal.selectReceipt({ id: 70 })
        terminal.selectCustomerCard({ customer })
      },
      'customer',
      { customerUids: ['a'] },
    ],
    [
      'the receipt card before the tile',
      () => terminal.selectReceiptCard({ receipt: makeReceipt({ id: 71 }) }),
      'receipt',
      { receiptIds: [71] },
    ],
    [
      'lines with all their sales',
      () => terminal.selectSelling({ item: terminal.selling[0]! }),
      'position',
      { saleIds: [1, 4] },
    ],
    ['the tile when nothing is selected', () => {}, 'tile', { tileId: 3 }],
  ]
  it.each(choices)('bills %s', async (_name, select, path, body) => {
    take(sale(1, { merged: [1, 4] }), sale(2))
    select()
    // Tile 3 and guest `b` are passed in every case, so a selection has to win over them: with
    // guest `a` selected the body names `a` alone.
    void terminal.precheck({ tileId: 3, customerUid: 'b' })
    await settled()
    expect(calls[0]).toMatchObject({ path: `/api/cafe/1/terminal/prepay/${path}`, body })
  })

  // The added piece is still waiting when the pre-check is asked for, so its sale goes out first.
  // The answer merges sale 9 into the selected line, and the bill has to name `[1, 9]`, not the
  // `[1]` known at the press.
  it('sends waiting pieces first and still bills what was selected', async () => {
    take(sale(1), sale(2))
    terminal.selectSelling({ item: terminal.selling[0]! })
    void terminal.addPiece(terminal.selling[0]!)
    const billed = terminal.precheck({ tileId: 3 })
    await settled()
    calls[0]!.answer(floor(sale(1, { quantity: 2, merged: [1, 9] }), sale(2)))
    await settled()
    expect(calls[1]).toMatchObject({
      path: '/api/cafe/1/terminal/prepay/position',
      body: { saleIds: [1, 9] },
    })
    calls[1]!.answer()
    await billed
  })
})
