import { expect, test } from 'vitest'
import { makeStockPosition } from '@/domain/stock/records'
import { makeBarcode, makeMenuPosition } from './priceList'
import { addGoods } from './writeOff'

const [piece, gram] = [1, 2]
const codes = ['46070', '46071'].map((value, id) => makeBarcode({ id: id + 1, value }))

test.each([
  ['a mug that is bought and sold as such', piece, piece, ['46070', '46071']],
  ['coffee by the cup', piece, gram, ['46070']],
])('%s is found under the codes that are its own', (_, unitId, goodsUnit, found) => {
  const position = makeMenuPosition({ unitId, barcode: [codes[0]!] })
  addGoods(position, makeStockPosition({ id: 5, unitId: goodsUnit, barcode: codes }))
  expect(position.barcode.map(({ value }) => value)).toEqual(found)
  expect(position.stockWriteOff).toMatchObject([{ stockId: 5 }])
})
