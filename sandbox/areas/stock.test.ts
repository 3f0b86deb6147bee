// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { openFloor, resetFloor } from './floor/testFloor.ts'

let floor: Awaited<ReturnType<typeof openFloor>>
beforeAll(async () => (floor = await openFloor()))
afterAll(() => floor.close())
// The server is shared by the tests, so the state is reset before each one. The amounts they
// expect count from that fresh state.
beforeEach(() => resetFloor())

interface Goods {
  id: number
  stockName: string
  stockAmount: number
  stockFolderId: number
  departmentAmount: { departmentId: number; amount: number }[]
}

/**
 * The answer is a snapshot: after a change, call this again instead of reusing an older lookup.
 */
async function stock() {
  const { body } = await floor.get('stock')
  return { ...body, of: (id: number) => body.stockPosition.find((one: Goods) => one.id === id) }
}
const convert = (fromStockId: number, fromAmount: unknown, toStockId: number, toAmount: unknown) =>
  floor.post('stock/conversion', { fromStockId, fromAmount, toStockId, toAmount })

test('a conversion takes and gives to the gram, from one department after another', async () => {
  // The same amount is sent once as text and once as a number, and both must be read alike.
  await convert(211, 0.1, 210, '0.35')
  await convert(211, 0.2, 210, 0.35)
  const { of } = await stock()
  expect([of(211).stockAmount, of(210).stockAmount]).toEqual([3199.7, 4000.7])
  // 1200 lie in the bar, 300 in the hall.
  await convert(218, 1600, 222, 1)
  // Neither department holds 1600, so 1200 and then 300 are taken, and the missing 100 is owed by
  // the department where the taking began.
  expect((await stock()).of(218).departmentAmount).toEqual([
    { departmentId: 3, amount: -100 },
    { departmentId: 1, amount: 0 },
  ])
  const [newest] = (await floor.get('stock/conversion')).body
  expect(newest).toMatchObject({ fromName: 'Салфетки', fromAmount: 1600, toName: 'Полотенце' })
  // The same goods on both sides, a negative amount and an unknown position are each refused.
  expect((await convert(211, 1, 211, 1)).status).toBe(422)
  expect((await convert(211, -1, 210, 1)).status).toBe(422)
  expect((await convert(999, 1, 210, 1)).status).toBe(422)
})

test('a folder can go anywhere but into itself, and takes all it holds with it', async () => {
  const move = (folderId: number, parentFolderId: number) =>
    floor.post('stock/folder/update', { folderId, parentFolderId, folderName: 'Бар' })
  // Folder 3 lies below folder 2, so this move would close a circle.
  expect((await move(2, 3)).status).toBe(422)
  expect((await move(2, 5)).body.updData).toMatchObject({ folderId: 2, stockFolderId: 5 })

  // Folder 2 was just moved into 5, so it goes too, with what lies below it.
  await floor.post('stock/folder/delete', { id: 5 })
  const { stockFolder, stockPosition } = await stock()
  expect(stockFolder.map((one: { folderName: string }) => one.folderName)).toEqual([
    'Расходники',
    'Магазин',
    'Массаж',
  ])
  expect(stockPosition.every((one: Goods) => one.stockFolderId > 5)).toBe(true)
  const { menuPosition } = (await floor.get('price')).body
  // Removed goods also leave the write-offs of the menu.
  const coffee = menuPosition.find((one: { id: number }) => one.id === 105)
  expect(coffee.stockWriteOff).toEqual([])
})

test('a new position lies in the departments of its folder and is found by its barcode', async () => {
  const { body } = await floor.post('stock/position/add', {
    parentFolderId: 6,
    positionName: 'Трубочки',
    unitId: null,
    legalEntityId: 1,
    productionArea: [3, 1],
    barcode: [{ id: 0, barcodeTypeId: 1, value: '2000000000046' }],
  })
  // A null unit falls back to unit 1, and each department starts at zero.
  expect(body.stockData.stockPosition.at(-1)).toMatchObject({
    stockName: 'Трубочки',
    unit: 'шт',
    stockAmount: 0,
    departmentAmount: [{ amount: 0 }, { amount: 0 }],
    barcode: [{ value: '2000000000046' }],
  })
  // The body has no name either, yet the answer is 401: rights are tested before the body is read.
  expect((await floor.post('stock/position/add', { parentFolderId: 6 }, 4)).status).toBe(401)
  // 100 g of cheese at 0.90 make ten of them.
  const { id } = body.stockData.stockPosition.at(-1)
  await convert(211, 100, id, 10)
  // The cost of 90 is spread over ten pieces.
  expect((await stock()).of(id).costPrice).toBeCloseTo(9)
})
