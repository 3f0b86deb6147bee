/*
 * Checks the pure functions that prepare receipts, visits and sales for their tables. Records hold
 * only the fields a function reads and are cast to the full type.
 */
import { describe, expect, it, test } from 'vitest'
import { matchesText } from '@/core/values'
import { folderRows, saleRows } from './saleRows'
import { receiptRows, visitLength } from './shiftRows'
import type { ShiftClient, ShiftReceipt, ShiftSale } from '@/domain/shifts/shiftSource'

// Minutes are rounded before they are split into hours: 59 minutes 45 seconds become 60 and read
// as 1 hour 0, not 0 hours 60.
test.each([
  ['2027-01-01 09:00:00', '2027-01-01 10:30:00', '1 ч. 30 м.'],
  ['2027-01-01 09:00:00', '2027-01-01 09:59:45', '1 ч. 0 м.'],
  ['2027-01-01 23:50:00', '2027-01-02 00:05:10', '0 ч. 15 м.'],
  ['2027-01-01 09:00:00', null, '-'],
])('a visit from %s to %s lasts %s', (customerStartedAt, customerEndedAt, length) => {
  expect(visitLength({ customerStartedAt, customerEndedAt } as ShiftClient)).toBe(length)
})

test('receipts start with the latest, open ones before all others', () => {
  // The position becomes the id, so the open receipt is 1 and must come first.
  const closed = ['2027-01-01 10:00:00', null, '2027-01-01 12:00:00']
  const rows = receiptRows(
    closed.map((receiptClosedAt, receiptId) => ({ receiptId, receiptClosedAt }) as ShiftReceipt),
  )
  expect(rows.map(({ receiptId }) => receiptId)).toEqual([1, 2, 0])
})

test.each(['1 200', '1200,5', '1200.50', '1\u00a0200,50\u00a0₽', '77', 'стол'])(
  'a receipt is found by "%s"',
  (text) => {
    const receipt = { receiptId: 77, payedAmount: '1200.50', tileName: 'Стол' } as ShiftReceipt
    expect(matchesText(receiptRows([receipt])[0]!.searchText, text)).toBe(true)
  },
)

describe('sales by folder', () => {
  const folders = [
    { id: 2, parentId: 1, name: 'Напитки' },
    { id: 3, parentId: 2, name: 'Чай' },
    { id: 6, parentId: 1, name: 'Кухня' },
    // Each in the other.
    { id: 7, parentId: 8, name: 'Круг' },
    { id: 8, parentId: 7, name: 'Круг' },
  ]
  const sale = (id: number, menuGroupId: number, payedSum: number, legalEntityId = 1) =>
    ({ id, menuGroupId, payedSum, legalEntityId }) as ShiftSale
  // Sale 4 lies in the ring of 7 and 8, which must end and count it once in each. Sale 5 names the
  // unknown folder 99 and appears nowhere.
  const sales = [sale(1, 3, 0.1), sale(2, 2, 0.2), sale(3, 6, 5, 2), sale(4, 7, 3), sale(5, 99, 9)]
  const sums = (...entities: number[]) =>
    folderRows(saleRows(sales, entities), folders).map((row) => [row.id, row.payedSum])

  // Folder 2 adds 0.2 of its own to 0.1 from folder 3, which floating point makes
  // 0.30000000000000004 until it is rounded. The rows follow the sales, largest first.
  it('sums up every folder with those below, to the last kopeck', () => {
    expect(sums(1, 2)).toEqual([
      [6, 5],
      [7, 3],
      [8, 3],
      [2, 0.3],
      [3, 0.1],
    ])
  })

  it('counts the chosen legal entities alone', () => {
    expect(sums(2)).toEqual([[6, 5]])
    expect(sums()).toEqual([])
  })
})
