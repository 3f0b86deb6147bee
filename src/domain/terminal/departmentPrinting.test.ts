// @vitest-environment node
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { useSession } from '@/core/http/http'
import type { SaleLine } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { startSandbox } from '../../../sandbox/testing'
import { printOrders, removeAndCancel } from './departmentPrinting'
import { isOnTile, saleIdsOf } from './sales'

// Against the server's stand-in: what is printed has to agree with what it has accepted.

const bar = 3
/**
 * Serves both as a department's id and as the printer's number in request paths.
 */
const kitchen = 4
let sandbox: Awaited<ReturnType<typeof startSandbox>>
let otherTill: Awaited<ReturnType<typeof sandbox.signIn>>
let terminal: ReturnType<typeof useTerminalStore>
/** What came out of the printers: "printer: line, line". */
let papers: string[]
/**
 * Numbers of the printers that are off.
 */
let broken: Set<number>
/**
 * While set, each POST to the server is answered with 409 and never reaches it; the text itself
 * isn't used.
 */
let refusal: string | undefined
/** The connection breaks once the server has done what it was asked. */
let losesAnswer: boolean

beforeAll(async () => {
  sandbox = await startSandbox(Date.UTC(2026, 4, 20, 9, 10))
  otherTill = await sandbox.signIn('owner')
  useSession({
    accessToken: () => otherTill.token,
    refresh: async () => {},
    isRefreshing: () => false,
    end: () => {},
  })
  // Taken before the stub replaces it, since the stub passes requests on and would otherwise call
  // itself.
  const { fetch } = globalThis
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('sessionStorage', { getItem: () => null, setItem: () => {} })
  vi.stubGlobal('fetch', async (path: string, init: RequestInit) => {
    // A path without a printer gives NaN, which is falsy, so the request goes on to the server.
    const printer = Number(/\/(?:precheck|cancel|printer)\/(\d)/.exec(path)?.[1])
    if (printer) return print(printer, path, String(init.body))
    if (refusal && init.method === 'POST') return new Response('{}', { status: 409 })
    const answer = await fetch(new URL(path, `http://${sandbox.address}`), init)
    // Thrown only after the server has answered: the change is made there, but the till can't
    // know.
    if (losesAnswer && init.method === 'POST') throw new TypeError('Failed to fetch')
    return answer
  })
})
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  sandbox.close()
})

/**
 * A printer that is off still answers: the connection check with a false status, a ticket with
 * 409. Cancellations are put down with a minus in front.
 */
function print(printer: number, path: string, body: string) {
  const isOn = !broken.has(printer)
  if (path.includes('check-connection')) return new Response(JSON.stringify({ status: isOn }))
  if (!isOn) return new Response('{}', { status: 409 })
  const { selling } = JSON.parse(body)
  const lines = selling.map((line: { name: string; quantity: string }) =>
    [line.name, line.quantity].join(' ×'),
  )
  papers.push(`${path.includes('cancel') ? '−' : ''}${printer}: ${lines.join(', ')}`)
  return new Response('{}')
}

// The store is new for each test, but the sandbox and the marks of delivered sales live on, which
// is why each test sells on a tile of its own.
beforeEach(async () => {
  papers = []
  broken = new Set()
  refusal = undefined
  losesAnswer = false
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
const onTile = (tileId: number) => (line: SaleLine) => isOnTile(line, tileId)

describe('orders', () => {
  it('reach each department once, whichever printer was off', async () => {
    // 107 goes to both departments, 105 to the bar and 114 to the kitchen.
    await sell(3, 107, 105, 114)
    broken.add(kitchen)
    // The refusal is thrown only once every ticket has settled, so the bar's paper is out by then.
    await expect(printOrders(onTile(3))).rejects.toThrow()
    expect(papers).toEqual([`${bar}: Капучино ×1, Эспрессо ×1`])

    broken.clear()
    await sell(3, 105)
    await printOrders(onTile(3))
    await printOrders(onTile(3))
    // The bar gets just the new espresso, as its cappuccino was marked as delivered; the kitchen
    // gets what it had missed. The second call adds no paper.
    expect(papers.slice(1)).toEqual([
      `${bar}: Эспрессо ×1`,
      `${kitchen}: Капучино ×1, Сырная тарелка ×1`,
    ])
  })

  it('are not repeated when only their report was refused, nor after another till', async () => {
    await sell(5, 105)
    refusal = 'Нет'
    await expect(printOrders(onTile(5))).rejects.toThrow()
    refusal = undefined
    // The mark of the printed sale has outlived the refused report, so this call has only the
    // report to make.
    await printOrders(onTile(5))
    expect(papers).toHaveLength(1)

    await sell(5, 106)
    const waiting = terminal.selling.filter(onTile(5)).flatMap((line) => line.merged)
    // The other till reports the sale as printed behind this store's back. Nothing is printed
    // because printOrders first reads the receipts anew.
    await otherTill.post('/api/cafe/1/terminal/menu/print', { mergedSaleIds: waiting })
    await printOrders(onTile(5))
    expect(papers).toHaveLength(1)
  })
})

describe('cancellations', () => {
  const removeAll = (tileId: number) =>
    removeAndCancel({
      pick: (lines) => lines.filter(onTile(tileId)),
      comment: 'Ошибка',
      remove: (lines) => terminal.sellingRemove({ mergedSaleIds: saleIdsOf(lines) }),
    })

  it('follow a removal whose answer got lost', async () => {
    await sell(8, 105)
    await printOrders(onTile(8))
    // Set only after selling and printing, so that it hits the removal. The lines are then found
    // gone on the server, and the cancellation goes out all the same.
    losesAnswer = true
    await removeAll(8)
    // Removal doesn't wait for the printers, so the paper may come a little later.
    await vi.waitFor(() => expect(papers.at(-1)).toBe(`−${bar}: Эспрессо ×1`))
  })

  it('follow an accepted removal only, once, and wait for a printer that is off', async () => {
    await sell(7, 105, 105, 114)
    await printOrders(onTile(7))
    // This third espresso is never printed, so the cancellation below names two and not three.
    await sell(7, 105)
    papers = []
    refusal = 'Нет'
    await expect(removeAll(7)).rejects.toThrow()
    expect(papers).toEqual([])

    refusal = undefined
    broken.add(kitchen)
    // Only setTimeout is faked, which is what the wait between two attempts uses.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    await removeAll(7)
    // Covers the retry after ten seconds, which still finds the kitchen's printer off.
    await vi.advanceTimersByTimeAsync(15_000)
    expect(papers).toEqual([`−${bar}: Эспрессо ×2`])
    broken.clear()
    // Leaves time for several more rounds, so a ticket sent twice would show up.
    await vi.advanceTimersByTimeAsync(60_000)
    vi.useRealTimers()
    expect(papers.slice(1)).toEqual([`−${kitchen}: Сырная тарелка ×1`])
  })
})
