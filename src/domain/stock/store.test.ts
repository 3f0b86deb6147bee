import { beforeEach, expect, test, vi } from 'vitest'
import { makeStockConversion, makeStockPosition } from './records'
import { useStockStore } from './store'

const server = vi.fn<(path: string, body?: unknown) => unknown>()
vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  const path = new URL(url, 'http://server').pathname.replace('/api/cafe/1/stock', '')
  return Response.json(server(path, body && JSON.parse(body as string)) ?? {})
})
beforeEach(() => server.mockReset())

const folders = [
  { id: 2, stockFolderId: 1, folderName: 'Бар' },
  { id: 3, stockFolderId: 2, folderName: 'Чай' },
  { id: 4, stockFolderId: 1, folderName: 'Кухня' },
]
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

test('a conversion whose answer was lost is booked once', async () => {
  const store = useStockStore()
  const conversion = makeStockConversion({
    fromStockId: 2,
    fromAmount: 2.5,
    toStockId: 3,
    toAmount: 500,
  })
  const booked: object[] = [{ ...conversion, dateCreate: '2020-01-01 00:00:00' }]
  const requests: string[] = []
  const answer = (takes: boolean) => (_path: string, body?: unknown) => {
    requests.push(body ? 'POST' : 'GET')
    if (!body) return booked
    const dateCreate = new Date().toISOString().slice(0, 19).replace('T', ' ')
    if (takes) booked.unshift({ ...body, dateCreate })
    throw new TypeError('Failed to fetch')
  }

  server.mockImplementation(answer(false))
  await expect(store.newConversion(1, conversion)).rejects.toThrow()
  // The former conversion is another one: this one has to be sent again.
  server.mockImplementation(answer(true))
  await expect(store.newConversion(1, conversion)).rejects.toThrow()
  await store.newConversion(1, conversion)
  expect(requests).toEqual(['POST', 'GET', 'POST', 'GET'])
  expect(booked).toHaveLength(2)
})
