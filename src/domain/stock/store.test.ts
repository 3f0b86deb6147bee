/*
 * These tests drive the stock store and `newConversion` through a stubbed fetch, with `server`
 * standing behind it. The stub hands `server` the short path and the parsed body, and sends back
 * whatever it returns as JSON. A read has no body, so the mocks tell reads from writes by that
 * alone. A mock that throws makes fetch reject, which plays the part of a lost answer.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answerQuestions } from '@/core/ask'
import { makeStockConversion, makeStockPosition } from './records'
import { newConversion } from './service'
import { useStockStore } from './store'

const server = vi.fn<(path: string, body?: unknown) => unknown>()
// An undefined result becomes {}, so a test only has to mock the answers it cares about.
vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  const path = new URL(url, 'http://server').pathname.replace('/api/cafe/1/stock', '')
  return Response.json(server(path, body && JSON.parse(body as string)) ?? {})
})
// Resetting drops implementations as well as recorded calls, so `mock.calls[0]` is a test's own
// first request.
beforeEach(() => server.mockReset())

const folders = [
  { id: 2, stockFolderId: 1, folderName: 'Бар' },
  { id: 3, stockFolderId: 2, folderName: 'Чай' },
  { id: 4, stockFolderId: 1, folderName: 'Кухня' },
]
/**
 * The ids overlap with those of the folders on purpose. Removing folder 2 takes folder 3 too, and
 * with it position 2; position 3 lies in folder 4 and has to stay although a removed folder is
 * also numbered 3.
 */
const positions = [
  { id: 2, stockFolderId: 3, stockName: 'Улун' },
  { id: 3, stockFolderId: 4, stockName: 'Хлеб' },
]

test('a folder goes with all below it, and nothing of the same number', async () => {
  const store = useStockStore()
  server.mockReturnValueOnce({ stockFolder: folders, stockPosition: positions })
  await store.get(1)
  await store.removeFolder(1, 2)
  expect(store.stockFolder.map(({ folderName }) => folderName)).toEqual(['Кухня'])
  expect(store.stockPosition.map(({ stockName }) => stockName)).toEqual(['Хлеб'])
})

test('a changed position keeps its unit and leaves emptied barcodes behind', async () => {
  const barcode = [
    { id: 7, barcodeTypeId: 1, value: '' },
    { id: 0, barcodeTypeId: 0, value: '2000000000015' },
  ]
  await useStockStore().updatePosition(1, makeStockPosition({ id: 5, unitId: 2, barcode }))
  const [path, body] = server.mock.calls[0]!
  expect(path).toBe('/position/update')
  expect(body).toMatchObject({ positionId: 5, barcode: [{ value: '2000000000015' }] })
  expect(body).not.toHaveProperty('unitId')
})

const conversion = makeStockConversion({
  fromStockId: 2,
  fromAmount: 2.5,
  toStockId: 3,
  toAmount: 500,
})

test('a like conversion after a lost answer may be a colleague’s: the user is asked', async () => {
  vi.useFakeTimers()
  const ask = vi.fn(async () => false)
  answerQuestions(ask)
  const former = { ...conversion, dateCreate: '2020-01-01 00:00:00' }
  // The server may send quantities as text.
  const booked = { ...conversion, fromAmount: '2.50', dateCreate: '2027-03-05 16:00:00' }
  // The older row has the same goods and amounts, so only its date and its having been there
  // before set it apart.
  const rows: object[] = [former]
  let posts = 0
  server.mockImplementation((_path, body) => {
    if (!body) return [...rows]
    posts++
    // The first post fails without leaving a row; from the second on the row is there although the
    // answer is lost.
    if (posts > 1) rows.unshift(booked)
    throw new TypeError('Failed to fetch')
  })
  const press = async () => {
    // The catch is attached before the timers run, so a rejection during them is already handled.
    const outcome = newConversion(1, conversion).catch((failure: Error) => failure)
    await vi.runAllTimersAsync()
    return outcome
  }
  // It never arrived, and the former one is another.
  expect(await press()).toBeInstanceOf(Error)
  expect(ask).not.toHaveBeenCalled()
  expect(await press()).toBeUndefined()
  expect(ask).toHaveBeenCalledOnce()
  // Declining the question ends the second press without an error and without a third post.
  expect(posts).toBe(2)
  vi.useRealTimers()
})

test('goods whose answer was lost are made once, and the list shows them', async () => {
  const store = useStockStore()
  const made = { id: 9, stockFolderId: 3, stockName: 'Тыква', barcode: [] as object[] }
  let isMade = false
  server.mockImplementation((_path, body) => {
    if (!body)
      return { stockFolder: folders, stockPosition: isMade ? [...positions, made] : positions }
    isMade = true
    throw new TypeError('Failed to fetch')
  })
  await store.get(1)
  // A barcode that was added and left empty isn't sent, so it can't be missed.
  const barcode = [{ id: 0, barcodeTypeId: 0, value: '' }]
  await store.storePosition(1, makeStockPosition({ ...made, id: 0, barcode }))
  expect(store.stockPosition.map(({ stockName }) => stockName)).toEqual(['Улун', 'Хлеб', 'Тыква'])
  // Only the write carries a body, so one such call means the goods weren't posted again.
  expect(server.mock.calls.filter(([, body]) => body)).toHaveLength(1)
})
