// @vitest-environment node
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { useSession } from '@/core/http/http'
import { useUserStore } from '@/core/session/user'
import { useTerminalStore } from '@/domain/terminal/store'
import { startSandbox } from '../../../../sandbox/testing'
import { lookAgain, nowOf, printOrders, removeAndCancel, unsentOf } from './departmentPrinting'
import { isOnTile, saleIdsOf } from '../sales'

// Against the server's stand-in: what is printed has to agree with what it has accepted.

const bar = 3
/**
 * Printers go by the same numbers as their departments here, so these constants serve `broken`,
 * `slow` and `silent` as well as the start of each paper.
 */
const kitchen = 4
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let otherTill: Awaited<ReturnType<typeof sandbox.signIn>>
let terminal: ReturnType<typeof useTerminalStore>
/** What came out of the printers: "printer: line, line". */
let papers: string[]
/**
 * These printers say that they are off, and answer every ticket with a 409.
 */
let broken: Set<number>
/** They answer once this has ended. */
let slow: Map<number, Promise<void>>
/** They print, and nobody hears of it. */
let silent: Set<number>
/** What becomes of a deed: refused, done without an answer, or done when nobody waits any more. */
let fault: 'refused' | 'lost' | 'late' | undefined
/** The line goes with the next answer. */
let isLineCut: boolean | 'soon'

beforeAll(async () => {
  // Months count from 0, so this is 20 May 2026, 09:10 UTC.
  sandbox = await startSandbox(Date.UTC(2026, 4, 20, 9, 10))
  otherTill = await sandbox.signIn('owner')
  // The terminal under test uses the other till's token, so to the server both are the same user.
  useSession({
    accessToken: () => otherTill.token,
    refresh: async () => {},
    isRefreshing: () => false,
    end: () => {},
  })
  // Taken before the stub replaces it; the stub passes requests on through this one and would
  // otherwise call itself.
  const { fetch } = globalThis
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('sessionStorage', { getItem: () => null, setItem: () => {} })
  vi.stubGlobal('fetch', async (path: string, init: RequestInit) => {
    // A path without a printer gives `Number(undefined)`, which is NaN and so falls through to the
    // server.
    const printer = Number(/\/(?:precheck|cancel|printer)\/(\d)/.exec(path)?.[1])
    if (printer) return print(printer, path, String(init.body))
    if (isLineCut === true) throw new TypeError('Failed to fetch')
    const send = () => fetch(new URL(path, `http://${sandbox.address}`), init)
    // Only a POST meets the fault. Reading the floor still works, which is how the terminal can
    // find out what became of a deed.
    const happens = init.method === 'POST' ? fault : undefined
    if (happens === 'refused') return new Response('{}', { status: 409 })
    if (happens === 'late') {
      // The caller hears of a timeout now, while the server gets the request 8 seconds later.
      // Under `hurried` that is about 400 ms of real time.
      setTimeout(send, 8000)
      throw new DOMException('', 'TimeoutError')
    }
    const answer = await send()
    // With "soon" the first POST still reaches the server, but the next line loses its answer, and
    // from then on requests fail before they are sent.
    if (isLineCut && init.method === 'POST') isLineCut = true
    if (isLineCut === true || happens === 'lost') throw new TypeError('Failed to fetch')
    return answer
  })
})
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  sandbox.close()
})

async function print(printer: number, path: string, body: string) {
  // Waits before it looks at `broken`, so a printer that breaks while it is held refuses the
  // ticket it was holding.
  await slow.get(printer)
  const isOn = !broken.has(printer)
  if (path.includes('check-connection')) return new Response(JSON.stringify({ status: isOn }))
  if (!isOn) return new Response('{}', { status: 409 })
  const { selling } = JSON.parse(body)
  const lines = selling.map((line: { name: string; quantity: string }) =>
    [line.name, line.quantity].join(' ×'),
  )
  papers.push(`${path.includes('cancel') ? '−' : ''}${printer}: ${lines.join(', ')}`)
  // The paper is already in the list: the ticket is printed, and only the answer is missing.
  if (silent.has(printer)) throw new TypeError('Failed to fetch')
  return new Response('{}')
}

beforeEach(async () => {
  papers = []
  broken = new Set()
  slow = new Map()
  silent = new Set()
  fault = undefined
  isLineCut = false
  // The sandbox runs on through all the tests; only the client's side begins anew, with the floor
  // loaded from the server.
  setActivePinia(createPinia())
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  await terminal.getState()
  // Cappuccino concerns the kitchen, too.
  terminal.menuPosition = terminal.menuPosition.map((position) =>
    position.id === 107 ? { ...position, departmentId: [bar, kitchen] } : position,
  )
})

/** A free tile with what was sold there. */
async function sell(tileId: number, ...menuIds: number[]) {
  for (const menuId of menuIds) await terminal.addPosition({ tileId, menuId, quantity: 1 })
}
/** Keeps a printer from answering until it is let go. */
function hold(printer: number): () => void {
  let letGo = () => {}
  // Replaces the promise for later tickets only; one that is already waiting keeps the promise it
  // began with. That lets a test hold two orders and release them one by one.
  slow.set(printer, new Promise((resolve) => (letGo = resolve)))
  return letGo
}
const on = (tileId: number) => terminal.selling.filter((line) => isOnTile(line, tileId))
const notices = () => useDeviceStore().notifications.map(({ text }) => text)

/** What another till does. */
const elsewhere = (path: string, body: object) =>
  otherTill.post(`/api/cafe/1/terminal/${path}`, body)

async function payElsewhere(tileId: number) {
  const [{ receiptId } = { receiptId: 0 }] = on(tileId)
  // The whole tile is paid from a single account, so the value has to be the sum of its lines.
  const value = on(tileId).reduce((sum, line) => sum + line.amount, 0)
  await elsewhere('prepay/receipt', { receiptIds: [receiptId] })
  const precheckReceipt = { receiptId, accounts: [{ id: 1, value }] }
  const { status } = await elsewhere('pay/receipt/start', { precheckReceipt, billFiscal: null })
  // Were the payment refused, the lines would stay on the tile and the test would go on from a
  // wrong floor.
  expect(status).toBe(200)
}

/** Seconds pass while it works, but nobody waits for them. Faster, real requests would time out. */
async function hurried<T>(work: () => Promise<T>): Promise<T> {
  // Started while timers are real, and only `setTimeout` is faked afterwards, so it keeps ticking:
  // each 10 ms moves the fake clock by 200, twenty times as fast.
  const clock = setInterval(() => vi.advanceTimersByTime(200), 10)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  try {
    return await work()
  } finally {
    vi.useRealTimers()
    clearInterval(clock)
  }
}

describe('orders', () => {
  it('reach each department once, whichever printer was off', async () => {
    await sell(3, 107, 105, 114)
    broken.add(kitchen)
    // The call fails because of the kitchen, but the bar's ticket has gone out all the same.
    await expect(printOrders(on(3))).rejects.toThrow()
    expect(papers).toEqual([`${bar}: Капучино ×1, Эспрессо ×1`])

    broken.clear()
    // The bar has had the cappuccino and the first espresso, so it gets the new espresso alone.
    // The kitchen gets everything that failed, and the second press finds nothing left.
    await sell(3, 105)
    await printOrders(on(3))
    await printOrders(on(3))
    expect(papers.slice(1)).toEqual([
      `${bar}: Эспрессо ×1`,
      `${kitchen}: Капучино ×1, Сырная тарелка ×1`,
    ])
  })

  it('are not repeated when only their report was refused, nor after another till', async () => {
    await sell(5, 105)
    // Printers are served before the fault is looked at, so the ticket is printed and only the
    // report to the server is refused. The next press has to repeat the report without the paper.
    fault = 'refused'
    await expect(printOrders(on(5))).rejects.toThrow()
    fault = undefined
    await printOrders(on(5))
    expect(papers).toHaveLength(1)

    await sell(5, 106)
    // The store hasn't heard that the other till reported this sale as printed, so it has to ask
    // the server before it prints.
    await elsewhere('menu/print', { mergedSaleIds: saleIdsOf(on(5)) })
    await printOrders(on(5))
    expect(papers).toHaveLength(1)
  })

  it('are printed where they are by now; what has left the floor is named', async () => {
    await sell(3, 105)
    await sell(5, 106)
    // Listed before the other till acts: these lines are out of date by the time they are printed.
    // The espresso is on another receipt then and is still printed; the paid americano has left
    // the floor and is only named.
    const listed = [...on(3), ...on(5)]
    const [{ receiptId } = { receiptId: 0 }] = on(1)
    const moved = { mergedSaleIds: saleIdsOf(on(3)), receiptId, customerUid: null }
    await elsewhere('move/sale', moved)
    await payElsewhere(5)
    await printOrders(listed)
    expect(papers).toEqual([`${bar}: Эспрессо ×1`])
    expect(notices()).toEqual([
      'Уже не на столе: Американо ×1. Проверьте, знают ли о заказе в отделе',
    ])
  })

  it('that nobody knows of are named, and can be printed again', async () => {
    await sell(3, 105)
    silent.add(bar)
    await printOrders(on(3))
    expect(notices()).toEqual(['Бар: проверьте, напечатан ли заказ: Эспрессо ×1 (Стол 3)'])
    // An order that is perhaps printed stays unsent, so the cashier can print it again after a
    // look at the printer.
    expect(unsentOf(on(3))).toHaveLength(1)
    silent.clear()
    await printOrders(on(3))
    expect(unsentOf(on(3))).toEqual([])
  })

  it('hold nobody up while a printer is slow; what it refuses late comes back', async () => {
    await sell(3, 105, 114)
    const letGo = hold(bar)
    // Resolves although the bar hasn't answered. Its ticket counts as sent while it is under way,
    // so the press after it doesn't print the espresso a second time.
    await hurried(() => printOrders(on(3)))
    expect(papers).toEqual([`${kitchen}: Сырная тарелка ×1`])
    expect(unsentOf(on(3))).toEqual([])
    await printOrders(on(3))

    // Breaks the printer while it still holds the ticket, so that the refusal comes long after
    // `printOrders` has resolved.
    broken.add(bar)
    letGo()
    const refusal = 'Бар: заказ не напечатан: Эспрессо ×1 (Стол 3). Произошла ошибка'
    await vi.waitFor(() => expect(notices()).toEqual([refusal]))
    expect(unsentOf(on(3))).toHaveLength(1)
    broken.clear()
    await printOrders(on(3))
    expect(papers.slice(1)).toEqual([`${bar}: Эспрессо ×1`])
  })

  it('that are printed late leave what was chosen meanwhile', async () => {
    await sell(3, 105)
    const letGo = hold(bar)
    await hurried(() => printOrders(on(3)))
    // The guest is chosen between the press and the late print. The report that follows brings a
    // new floor, and this choice has to outlive it.
    const [guest] = terminal.customers
    terminal.selectCustomerCard({ customer: guest! })
    letGo()
    await vi.waitFor(() => expect(on(3)[0]!.mergedWithQuantity[0]!.isPrinted).toBe(1))
    expect(terminal.selectedCustomerCardUid).toBe(guest!.uid)
  })

  it('don’t wait where no printer is on, nor when it is switched on later', async () => {
    const { departments } = terminal
    const switchPrinters = (status: 0 | 1) =>
      (terminal.departments = departments.map((one) => ({
        ...one,
        printer: { ...one.printer, status },
      })))
    await sell(3, 105)
    switchPrinters(0)
    expect(unsentOf(on(3))).toEqual([])
    // With every printer off nothing is put on paper, yet the sale is settled by this press;
    // otherwise it would turn up as waiting once the printers are on.
    await printOrders(on(3))
    switchPrinters(1)
    expect(unsentOf(on(3))).toEqual([])
  })
})

describe('cancellations', () => {
  // The steps a cashier's removal takes: look at the floor again, keep the listed lines that are
  // still there, then remove them. `isThere` is asked anew each time it is called, so it can tell
  // whether a removal without an answer has been done after all.
  async function removeAll(tileId: number) {
    const listed = on(tileId)
    await lookAgain(listed)
    const lines = nowOf(listed)
    await removeAndCancel({
      lines,
      isThere: () => nowOf(lines).length > 0,
      comment: 'Ошибка',
      remove: () => terminal.sellingRemove({ mergedSaleIds: saleIdsOf(lines) }),
    })
  }

  // "lost" is done at once, "late" only after the caller has given up. In both the cancellation
  // has to wait until the lines are really gone, and is then printed a single time.
  it.each(['lost', 'late'] as const)('follow a removal whose answer is %s, once', async (what) => {
    await sell(8, 105)
    await printOrders(on(8))
    fault = what
    await hurried(() => removeAll(8))
    await vi.waitFor(() => expect(papers.slice(1)).toEqual([`−${bar}: Эспрессо ×1`]))
    expect(notices()).toEqual([])
  })

  it('follow the order, however late it is printed', async () => {
    await sell(8, 105)
    const letGo = hold(bar)
    await hurried(() => printOrders(on(8)))
    // The removal is accepted while the order is still held at the printer. A cancellation printed
    // now would come out before the order it takes back.
    await removeAll(8)
    expect(papers).toEqual([])
    // Somebody signs out, or opens another cafe.
    terminal.clearState()
    letGo()
    await vi.waitFor(() => expect(papers).toEqual([`${bar}: Эспрессо ×1`, `−${bar}: Эспрессо ×1`]))
  })

  it('take back each of several orders that a slow printer is at', async () => {
    await sell(8, 105)
    const letFirstGo = hold(bar)
    await hurried(() => printOrders(on(8)))
    await sell(8, 101)
    // A second promise for the same printer: the first order hangs on the earlier one, so each can
    // be let go by itself.
    const letGo = hold(bar)
    await hurried(() => printOrders(on(8)))
    await removeAll(8)
    letFirstGo()
    await vi.waitFor(() => expect(papers).toHaveLength(1))
    // Gives a cancellation that follows the first order too early the time to show up. It has to
    // wait for the second as well, and then names both pieces on one ticket.
    await new Promise((resolve) => setTimeout(resolve))
    letGo()
    const both = `−${bar}: Эспрессо ×1, Чай чёрный ×1`
    await vi.waitFor(() => expect(papers.slice(2)).toEqual([both]))
  })

  it('follow as soon as the line is back; the next press has nothing to do', async () => {
    await sell(8, 105)
    await printOrders(on(8))
    const listed = on(8)
    // The server does the removal, but its answer and everything after it are cut off. The press
    // fails, and the cancellation comes by itself once the line is back.
    isLineCut = 'soon'
    await hurried(async () => {
      await expect(removeAll(8)).rejects.toThrow()
      expect(papers).toHaveLength(1)
      isLineCut = false
      await vi.waitFor(() => expect(papers[1]).toBe(`−${bar}: Эспрессо ×1`))
    })
    // These lines were taken off by this till itself, so looking for them again mustn't report
    // them as missing.
    await lookAgain(listed)
    expect(notices().join()).not.toContain('Уже не на столе')
  })

  it('are printed once, by the colleague who removed it while the line was down', async () => {
    await sell(8, 105)
    await printOrders(on(8))
    // Makes the user of this terminal somebody other than the one whom the server notes for the
    // deletion.
    useUserStore().setProfile({ id: 3, lastName: 'Зимина', firstName: 'Ольга' })
    const lines = on(8)
    const mergedSaleIds = saleIdsOf(lines)
    await hurried(async () => {
      const removal = removeAndCancel({
        lines,
        isThere: () => nowOf(lines).length > 0,
        comment: '',
        // A failure without a status leaves open whether the server did it. The lines do vanish,
        // but through the colleague's deletion, so this till must not print a cancellation for
        // them.
        remove: () => Promise.reject(new HttpFailure('Нет соединения')),
      })
      await elsewhere('menu/delete', { mergedSaleIds })
      await removal
    })
    expect(papers).toHaveLength(1)
    expect(notices()).toEqual([])
  })

  it('aren’t printed for what another till has been paid for; that is named', async () => {
    await sell(8, 105)
    await printOrders(on(8))
    await payElsewhere(8)
    await removeAll(8)
    expect(papers).toHaveLength(1)
    expect(notices()).toEqual(['Уже не на столе: Эспрессо ×1. Проверьте, не оплачено ли'])
  })

  it('follow an accepted removal only, once, and wait for a printer that is off', async () => {
    await sell(7, 105, 105, 114)
    await printOrders(on(7))
    // This third espresso is never sent to the bar, so the cancellation below takes back 2 of the
    // 3.
    await sell(7, 105)
    papers = []
    fault = 'refused'
    await expect(removeAll(7)).rejects.toThrow()
    expect(papers).toEqual([])

    fault = undefined
    broken.add(kitchen)
    // Only `setTimeout` is faked, so the requests to the sandbox still run. The 15 seconds leave
    // time for a retry while the kitchen is off, and the 60 that follow for one after it is back.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    await removeAll(7)
    await vi.advanceTimersByTimeAsync(15_000)
    expect(papers).toEqual([`−${bar}: Эспрессо ×2`])
    broken.clear()
    await vi.advanceTimersByTimeAsync(60_000)
    vi.useRealTimers()
    expect(papers.slice(1)).toEqual([`−${kitchen}: Сырная тарелка ×1`])
  })
})
