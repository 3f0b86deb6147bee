/*
 * Pins down how sale lines get their missing values, count unprinted pieces, show elapsed time,
 * group and split. Defaults, grouping and splitting start from `makeSaleLine`, while the counting
 * and time cases pass bare objects with just the fields they need. The cases share only the
 * `sales` helper, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest'
import { splitLine } from './localChanges'
import { makeSaleLine, type MergedSale } from './records'
import { elapsedTime, groupLines, lineKey, unprintedCount } from './saleLines'

const sales = (...printed: (0 | 1)[]): MergedSale[] =>
  printed.map((isPrinted, index) => ({ saleId: 10 + index, quantity: 1, isPrinted }))

describe('a sale line', () => {
  it('works out what the answer leaves open', () => {
    // A quantity of 0 gives way to the default 1; 10 - 0.125 = 9.875 is then rounded to 9.88, for
    // the line and for its single piece.
    expect(makeSaleLine({ quantity: 0, amount: 10, discount: 0.125 })).toMatchObject({
      quantity: 1,
      toPay: 9.88,
      priceWithDiscount: 9.88,
      isPrinted: true,
    })
    expect(makeSaleLine({ quantity: 4, amount: 10, isPrinted: false })).toMatchObject({
      priceWithDiscount: 2.5,
      isPrinted: false,
    })
  })

  it.each([
    [[1, 0, 0], 2],
    // A printed piece has been moved onto the line.
    [[0, 1], 1],
    [[0, 0], 2],
    [[], 0],
  ] as [(0 | 1)[], number][])('with sales printed %j owes the printers %i', (printed, count) => {
    expect(unprintedCount({ mergedWithQuantity: sales(...printed) })).toBe(count)
  })

  it('shows its time until the pre-check, or until now', () => {
    const line = { priceTypeId: 2, sellingOpenedAt: '2026-05-20 10:00:00', sellingPrepayAt: null }
    const now = Date.UTC(2026, 4, 20, 11, 5, 59)
    expect(elapsedTime(line, now)).toBe(' 1 ч.   5 м.')
    // The pre-check lies after `now`, so 2 h 35 min can only come from `sellingPrepayAt`; leftover
    // seconds are dropped.
    const paid = { ...line, sellingPrepayAt: '2026-05-20 12:35:40' }
    expect(elapsedTime(paid, now)).toBe(' 2 ч.   35 м.')
    expect(elapsedTime({ ...line, priceTypeId: 1 }, now)).toBe('')
  })

  it('is found by its guest or its receipt; nobody’s lines stand apart', () => {
    const lines = [
      makeSaleLine({ id: 1, receiptId: 5, customerUid: 'a' }),
      makeSaleLine({ id: 2, receiptId: 5 }),
      makeSaleLine({ id: 3, receiptId: 6, customerUid: 'a' }),
    ]
    const idsIn = (by: 'CLIENTS' | 'RECEIPTS', group: string) =>
      groupLines(lines, by)
        .get(group)
        ?.map((line) => line.id)
    expect(idsIn('CLIENTS', 'a')).toEqual([1, 3])
    // A line without a guest has a null `customerUid` and is grouped under the empty text.
    expect(idsIn('CLIENTS', '')).toEqual([2])
    expect(idsIn('RECEIPTS', '5')).toEqual([1, 2])
  })

  it('divides its sales, quantity and money between the parts of a split', () => {
    const [one, two, three] = sales(1, 0, 0)
    const merged = [one!, { ...two!, quantity: 0.3 }, { ...three!, quantity: 0.3 }]
    const line = makeSaleLine({
      id: 10,
      quantity: 1.6,
      price: 99.9,
      amount: 159.84,
      mergedWithQuantity: merged,
    })
    const [rest, part] = splitLine(line, merged.slice(1))
    expect(rest).toMatchObject({ quantity: 1, amount: 99.9, mergedWithQuantity: [one] })
    // 0.6 × 99.9 = 59.94, which with the 99.9 that stays makes up the former 159.84.
    expect(part).toMatchObject({ id: 10, quantity: 0.6, amount: 59.94 })
    // Both parts may carry the same `id`, so the key has to tell them apart, while the rest keeps
    // the key of the undivided line.
    expect(lineKey(part)).not.toBe(lineKey(rest))
    expect(lineKey(rest)).toBe(lineKey(line))
  })
})
