/*
 * Checks how a supply that two people edit at once comes together: `changesOf` finds what the
 * other one did, and `takeChanges` puts it into the user's basket.
 */
import { expect, test } from 'vitest'
import { makeStockPosition } from '@/domain/stock/records'
import { linesOfSupply, pricedLine, type SupplyDetail } from './records'
import { changesOf, takeChanges } from './supplyChanges'

const supplyOf = (...figures: [stockId: number, amount: number, price: number][]) =>
  ({
    items: figures.map(([stockId, amount, price]) => ({
      stockId,
      stockName: `Товар ${stockId}`,
      unitName: 'шт',
      packaging: 1,
      amount,
      price,
    })),
  }) as unknown as SupplyDetail

test('others’ changes come into the basket, but for the lines that the user has changed himself', () => {
  const before = supplyOf([1, 5, 90], [2, 5, 90], [3, 5, 90], [4, 5, 90])
  const stock = [1, 2, 3, 4, 5].map((id) => makeStockPosition({ id, stockName: `Товар ${id}` }))
  const lines = linesOfSupply(stock, before)
  lines[0]!.amount = 7
  lines[3]!.checked = false

  // Against `before`, goods 1 and 4 have a new amount, 2 a new price, 3 is gone and 5 is new.
  const now = supplyOf([1, 6, 90], [2, 5, 95], [4, 6, 90], [5, 1, 10])
  const changes = changesOf(before, now)
  expect([...changes.values()].map(({ stockName }) => stockName)).toEqual([
    'Товар 1',
    'Товар 2',
    'Товар 3',
    'Товар 4',
    'Товар 5',
  ])
  takeChanges(lines, changes)
  expect(lines.filter(({ checked }) => checked).map(pricedLine)).toEqual([
    { stockId: 1, packaging: 1, amount: 7, price: 90 },
    { stockId: 2, packaging: 1, amount: 5, price: 95 },
    { stockId: 5, packaging: 1, amount: 1, price: 10 },
  ])
})
