/*
 * Checks which bar codes a position carries as its goods change. Each case runs withGoods and then
 * followCodes on one shared position: the first returns the lines to write off, the second reads
 * them and replaces the position's codes in place.
 */
import { expect, test } from 'vitest'
import { makeStockPosition } from '@/domain/stock/records'
import { makeBarcode, makeMenuPosition } from './priceList'
import { followCodes, withGoods } from './writeOff'

const [piece, gram] = [1, 2]
const codes = ['46070', '46071'].map((value, id) => makeBarcode({ id: id + 1, value }))
const bottle = makeStockPosition({ id: 5, unitId: piece, barcode: codes })
/**
 * It carries the bottle's codes, so only its unit keeps '46071' away from the position.
 */
const beans = makeStockPosition({ id: 6, unitId: gram, barcode: codes })
const lime = makeStockPosition({ id: 7, unitId: piece, barcode: [makeBarcode({ value: '333' })] })

test.each([
  ['a bottle that is bought and sold as such', piece, [bottle], null, ['46070', '46071']],
  ['coffee by the cup', piece, [beans], null, ['46070']],
  ['a shot from the bottle', piece, [bottle], 0.05, ['46070']],
  ['a drink that is mixed', piece, [bottle, lime], null, ['46070']],
])('%s is found under the codes that are its own', (_, unitId, goods, amount, found) => {
  const position = makeMenuPosition({ unitId, barcode: [codes[0]!] })
  for (const one of goods) {
    position.stockWriteOff = withGoods(position, one)
    followCodes(position, [bottle, beans, lime])
  }
  // The amount changes after the codes were taken: null counts as whole and keeps '46071' on the
  // bottle, while 0.05 makes the second followCodes drop it again.
  position.stockWriteOff[0]!.amount = amount
  followCodes(position, [bottle, beans, lime])
  expect(position.barcode.map(({ value }) => value)).toEqual(found)
})

test('codes go again with the goods that they came with, and typed ones stay', () => {
  const position = makeMenuPosition({ unitId: piece })
  const set = (...goods: (typeof bottle)[]) => {
    position.stockWriteOff = []
    for (const one of goods) position.stockWriteOff = withGoods(position, one)
    followCodes(position, [bottle, lime])
    return position.barcode.map(({ value }) => value)
  }
  set(bottle)
  // A code that came with the goods and was then edited stays, since no goods carry '777'.
  position.barcode[0]!.value = '777'
  // Typed, so it isn't added a second time with the lime, and it outlives the lime too.
  position.barcode.push(makeBarcode({ value: '333' }))
  expect(set(lime)).toEqual(['777', '333'])
  expect(set()).toEqual(['777', '333'])
})
