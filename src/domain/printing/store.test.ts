/*
 * Checks how the printing store keeps the cafe's shared settings apart from a device's own, with a
 * faked `fetch` whose reply each test swaps through `answer`. What matters is the order: the
 * server first, the local copy after, and nothing taken over once another cafe is open.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { useCafeStore } from '@/domain/cafe/store'
import { makeEntityPrinter } from './entityPrinter'
import { serviceAddress } from './serviceAddress'
import { usePrintingStore } from './store'

let answer: () => Response
const fetch = vi.fn(async (_url: string, _init: RequestInit) => answer())
vi.stubGlobal('fetch', fetch)

const ok = () => Response.json({})
const refused = () => Response.json({ error: { message: 'Нет' } }, { status: 409 })
const printer = makeEntityPrinter({ cafeId: 5, legalEntityId: 7, kkmFiscalId: 4 })

// The shared row starts with register 1. The calls are cleared last, so that loading it doesn't
// count as a request of the test.
beforeEach(async () => {
  useCafeStore().cafe.id = 5
  useCafeStore().entityPrintersLocal = []
  answer = () => Response.json([{ cafeId: 5, legalEntityId: 7, kkmFiscalId: 1 }])
  await usePrintingStore().getEntitiesForPrinters(5)
  answer = ok
  fetch.mockClear()
})

test("a device's own register goes only when the server has taken the cafe's", async () => {
  const cafe = useCafeStore()
  const store = usePrintingStore()
  await store.updateEntityPrinter(5, printer, true)
  // The same cafe and legal entity replace the earlier copy, so one local row remains, now with
  // register 5.
  await store.updateEntityPrinter(5, { ...printer, kkmFiscalId: 5 }, true)
  expect(fetch).not.toHaveBeenCalled()
  expect(cafe.entityPrintersLocal).toHaveLength(1)
  expect(cafe.entityPrinters[0]!.kkmFiscalId).toBe(5)
  expect(store.sharedPrinter(printer)?.kkmFiscalId).toBe(1)

  answer = refused
  // The refusal is thrown before the local rows are touched, so register 5 stays in use.
  await expect(store.updateEntityPrinter(5, printer, false)).rejects.toThrow('Нет')
  expect(cafe.entityPrinters[0]!.kkmFiscalId).toBe(5)
  answer = ok
  await store.updateEntityPrinter(5, printer, false)
  expect(cafe.entityPrintersLocal).toEqual([])
  expect(cafe.entityPrinters[0]!.kkmFiscalId).toBe(4)
})

test("so does a device's own deposit printer", async () => {
  const cafe = useCafeStore()
  const store = usePrintingStore()
  const own = { enable: true, printerId: 2, ip: '10.0.0.2', port: '1' }
  await store.updatePrintDeposit(5, own, true)
  answer = refused
  await expect(store.updatePrintDeposit(5, { ...own, printerId: 3 }, false)).rejects.toThrow('Нет')
  // An address typed without a scheme gets "http" here, from `depositServiceAddress`.
  expect(cafe.depositPrintSettings).toEqual({ ...own, ip: 'http://10.0.0.2' })
  answer = ok
  await store.updatePrintDeposit(5, { ...own, printerId: 3 }, false)
  expect(cafe.depositPrintSettingsLocal).toBeNull()
  expect(cafe.depositPrintSettings.printerId).toBe(3)
})

test('a receipt saved for a cafe that was left stays out of the next one', async () => {
  const cafe = useCafeStore()
  // The cafe changes while the request is on its way: the save still goes to cafe 5, but cafe 6
  // keeps its empty header.
  answer = () => {
    cafe.cafe.id = 6
    return ok()
  }
  await usePrintingStore().checkUpdate(5, { ...cafe.billPreview, billHeader: ['Первый'] })
  expect(fetch.mock.calls[0]![0]).toContain('/cafe/5/')
  expect(cafe.billPreview.billHeader).toEqual([])
})

// A missing scheme is borrowed from the print service's setting; an empty address stays empty.
test.each([
  ['10.0.0.5', 'https://10.0.0.5'],
  [' http://10.0.0.5// ', 'http://10.0.0.5'],
  ['//10.0.0.5', 'https://10.0.0.5'],
  ['', ''],
])('the address "%s" is called as "%s"', (typed, called) => {
  expect(serviceAddress(typed)).toBe(called)
})
