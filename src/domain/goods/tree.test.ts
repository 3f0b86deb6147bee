/*
 * Checks the goods tree from the offer down to the rows on screen. Folders and positions are built
 * once and shared by the cases, which vary the offer, the search and the open folders. The last
 * test turns to `linesOfSupply`, which makes the lines of a supply that is already booked.
 */
import { expect, test } from 'vitest'
import { makeStockFolder, makeStockPosition } from '@/domain/stock/records'
import { linesOfSupply, makeSupplyPosition, type SupplyDetail } from './records'
import { goodsTree, visibleRows } from './tree'

const folders = [
  { id: 2, folderName: 'Бар' },
  { id: 3, folderName: 'Чай', stockFolderId: 2 },
  { id: 4, folderName: 'Массаж' },
  // A circle that no way leads to.
  { id: 5, folderName: 'А', stockFolderId: 6 },
  { id: 6, folderName: 'Б', stockFolderId: 5 },
].map(makeStockFolder)

/**
 * One department's stock is enough to make a position offered there.
 */
const shelf = (departmentId: number) => [{ departmentId, amount: 1 }]
const barcode = [{ id: 1, barcodeTypeId: 1, value: 'AB-46070' }]
/**
 * "Вне дерева" lies in the circle of folders 5 and 6, which the walk from the root never enters,
 * so no case may show it.
 */
const positions = [
  { id: 1, stockName: 'Улун', stockFolderId: 3, legalEntityId: 1, departmentAmount: shelf(3) },
  { id: 2, stockName: 'Вода', stockFolderId: 2, legalEntityId: 1, barcode },
  { id: 3, stockName: 'Масло', stockFolderId: 4, legalEntityId: 2, departmentAmount: shelf(5) },
  { id: 4, stockName: 'Вне дерева', stockFolderId: 5, legalEntityId: 1 },
].map(makeStockPosition)
const lines = positions.map((position) => makeSupplyPosition(position))

/**
 * Writes each row as its level and name, so that one list of strings checks order, depth and
 * content together.
 */
function shown(offer: Parameters<typeof goodsTree>[2], search = '', opened = [2, 3, 4]) {
  const rows = visibleRows(goodsTree(folders, lines, offer), (id) => opened.includes(id), search)
  return rows.map(({ folder, line, level }) => `${level} ${(folder ?? line)!.name}`)
}

// Department 3 holds only "Улун", yet "Бар" is shown too, as the way to "Чай". While searching,
// folders give no rows and lines stand at level 0, even when nothing is open.
test.each<[string, Parameters<typeof shown>, string[]]>([
  ['all', [{}], ['0 Бар', '1 Чай', '2 Улун', '1 Вода', '0 Массаж', '1 Масло']],
  ['shut folders', [{}, '', [2]], ['0 Бар', '1 Чай', '1 Вода', '0 Массаж']],
  ['one legal entity', [{ legalEntityId: 2 }], ['0 Массаж', '1 Масло']],
  ['one department', [{ departmentId: 3 }], ['0 Бар', '1 Чай', '2 Улун']],
  ['a search, in shut folders too', [{}, 'УЛ', []], ['0 Улун']],
  ['a part of a barcode', [{}, 'ab-460', []], ['0 Вода']],
])('the tree shows %s', (_case, given, rows) => {
  expect(shown(...given)).toEqual(rows)
})

test('goods that are called as searched stand before others', () => {
  const named = ['Лимонад', 'Лимон', 'Чай с лимоном'].map((stockName, id) =>
    makeSupplyPosition(makeStockPosition({ id: id + 1, stockName, stockFolderId: 2 })),
  )
  // Only "Лимон" is exactly as long as the search, so it moves to the front; the sort is stable
  // and leaves the other two in their order.
  const rows = visibleRows(goodsTree(folders, named, {}), () => false, 'лимон')
  expect(rows.map(({ line }) => line!.name)).toEqual(['Лимон', 'Лимонад', 'Чай с лимоном'])
})

test('no line of a booked supply is lost when it is changed', () => {
  const item = { stockName: 'Улун', unitName: 'г', amount: 2, packaging: 50, price: 300 }
  // The same goods twice at different prices, and goods 99 that the stock no longer lists: each
  // must come back as a checked line of its own.
  const items = [
    { ...item, stockId: 1 },
    { ...item, stockId: 1, price: 0 },
    { ...item, stockId: 99, stockName: 'Снято' },
  ]
  const booked = linesOfSupply(positions, { items } as SupplyDetail).filter((one) => one.checked)
  expect(booked.map(({ stockId, stockName, price }) => [stockId, stockName, price])).toEqual([
    [1, 'Улун', 300],
    [1, 'Улун', 0],
    [99, 'Снято', 300],
  ])
})
