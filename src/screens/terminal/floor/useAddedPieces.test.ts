/*
 * Presses the plus of a single line under fake timers and checks what is shown, sold and left
 * selected. A stubbed fetch plays the server: it logs each request, waits for the gate, then
 * refuses or raises the quantity from which the next floor is built. The composable runs in an
 * effect scope, so stopping that scope stands for the panel going.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import type { SaleLine } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useAddedPieces, type AddedPieces } from './useAddedPieces'

let terminal: ReturnType<typeof useTerminalStore>
let panel: EffectScope
let pieces: AddedPieces
let sent: { path: string; quantity?: number }[]
let quantity: number
let isRefused: boolean
/** Lets the server answer; until then its answers wait. */
let answer: () => void

const sale = () => ({
  id: 1,
  menuId: 5,
  receiptId: 70,
  customerUid: 'anna',
  quantity,
  mergedWithQuantity: Array.from({ length: quantity }, (_, index) => ({
    saleId: index + 1,
    quantity: 1,
    isPrinted: 1,
  })),
})
const floor = () => ({
  receipts: [{ id: 70, customerUid: ['anna'] }],
  customers: [{ uid: 'anna' }, { uid: 'boris' }],
  department: [],
  sales: [sale()],
})
const line = () => terminal.selling[0] as SaleLine
/**
 * What the cashier sees: the server's quantity plus the presses not answered yet.
 */
const shown = () => line().quantity + pieces.countFor(line())
const press = (times: number) => Array.from({ length: times }, () => pieces.add(line()))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  sent = []
  quantity = 2
  isRefused = false
  let gate = Promise.resolve()
  vi.stubGlobal('fetch', async (path: string, { body }: RequestInit) => {
    const sale = JSON.parse(String(body))
    sent.push({ path: path.split('/terminal/')[1]!, quantity: sale.quantity })
    await gate
    if (isRefused) return new Response('{}', { status: 409 })
    quantity += sale.quantity ?? 0
    return new Response(JSON.stringify(floor()))
  })
  answer = () => {}
  // The stub reads the gate when it is called, so this promise is the one it awaits. Once resolved
  // it stays open for later requests too.
  gate = new Promise((resolve) => (answer = resolve))
  terminal = useTerminalStore()
  terminal.setCafeId(1)
  terminal.updateState({ data: floor() as never })
  panel = effectScope()
  pieces = panel.run(useAddedPieces)!
})
afterEach(() => {
  // Stopping sends what still waits, so it comes before fetch is restored.
  panel.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

it('sells the presses of one burst together, and those made meanwhile after it', async () => {
  press(3)
  expect(shown()).toBe(5)
  await vi.advanceTimersByTimeAsync(1000)
  press(1)
  expect(shown()).toBe(6)
  answer()
  await vi.advanceTimersByTimeAsync(500)
  // The answer brings 5 and takes its 3 presses off the unanswered ones; the later press still
  // counts, so 5 + 1 stays 6.
  expect([line().quantity, shown()]).toEqual([5, 6])
  await vi.advanceTimersByTimeAsync(500)
  expect(sent.map((sale) => sale.quantity)).toEqual([3, 1])
  expect([line().quantity, shown()]).toEqual([6, 6])
})

it('takes refused pieces back', async () => {
  isRefused = true
  answer()
  press(2)
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toBe(2)
})

it('ends the selection, but not the choice of a guest made since the press', async () => {
  answer()
  terminal.selectCustomerCard({ customer: { uid: 'anna' } })
  press(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(terminal.selectedCustomers).toEqual([])
  press(1)
  // Choosing Boris changes the selection remembered at the press, so the end of the sale leaves it
  // alone.
  terminal.selectCustomerCard({ customer: { uid: 'boris' } })
  await vi.advanceTimersByTimeAsync(1000)
  expect(terminal.selectedCustomers).toEqual(['boris'])
})

it('sends what waits when the panel goes, and nothing of a line that has gone', async () => {
  answer()
  press(1)
  panel.stop()
  // No second has to pass: disposal sends the burst at once, and this only lets promises run.
  await vi.advanceTimersByTimeAsync(0)
  expect(sent).toHaveLength(1)

  panel = effectScope()
  pieces = panel.run(useAddedPieces)!
  press(1)
  // The burst finds no line with its sales any more and ends without a request.
  terminal.selling = []
  await vi.advanceTimersByTimeAsync(1000)
  expect(sent).toHaveLength(1)
})

it('sells what was added to a split part, though an answer has joined the parts', async () => {
  answer()
  // Splits off the piece with sale id 2. The burst remembers sale ids, so it still finds the
  // joined line after the update.
  terminal.splitSelling({ saleId: 1, mergedWithQuantity: [line().mergedWithQuantity[1]!] })
  pieces.add(terminal.selling[1]!)
  terminal.updateState({ data: floor() as never })
  await vi.advanceTimersByTimeAsync(1000)
  expect(sent.map((one) => one.quantity)).toEqual([1])
})

it('lets a pre-check wait for it, and stops one when it is refused', async () => {
  answer()
  press(1)
  await terminal.precheck({ tileId: 1 })
  expect(sent.map((one) => one.path)).toEqual(['menu/add', 'prepay/tile'])
  isRefused = true
  press(1)
  await expect(terminal.precheck({ tileId: 1 })).rejects.toThrow()
  // Only the refused sale was added to the two requests before; no second pre-check went out.
  expect(sent).toHaveLength(3)
})
