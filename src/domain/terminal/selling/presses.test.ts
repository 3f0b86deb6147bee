/*
 * Checks two directions of the same matching: pressed sales laid over the lines of a picture, and
 * the pieces of a sale found again in a later picture. Both tables run through one assertion each,
 * on lines and sales built from shared defaults, so a case names just what differs. Those defaults
 * agree on guest, receipt, tile and menu position, which is why an unchanged press matches an
 * unchanged line.
 */
import { expect, it } from 'vitest'
import { newestLine, newestOf, piecesSince, withPresses, type PressedSale } from './presses'
import { makeSaleLine, readSale, type SaleLine } from '../records'

const place = { receiptId: 70, tileId: 3, customerUid: 'anna' }
/**
 * The first argument changes the sale, the second the line of a single whole piece inside it.
 */
const pressed = (given: Partial<PressedSale> = {}, piece: Partial<SaleLine> = {}): PressedSale => ({
  line: makeSaleLine({ menuId: 5, price: 99.9, ...place, ...piece }),
  quantity: 1,
  quantityInPercent: 100,
  ...given,
})
/**
 * Pieces 1 and 2 at 99.9 make 199.8. Nothing is recalculated from what is given, so a case with
 * another price has to bring its amount along.
 */
const line = (given: Partial<SaleLine> = {}) =>
  makeSaleLine({
    menuId: 5,
    ...place,
    quantity: 2,
    price: 99.9,
    amount: 199.8,
    merged: [1, 2],
    mergedWithQuantity: [1, 2].map((saleId) => ({ saleId, quantity: 1, isPrinted: 0 as const })),
    ...given,
  })

const coupon = { id: 1, uid: 'c', name: 'Купон' }
/**
 * Each expected pair is quantity and amount of a line, in the order shown. Three more pieces give
 * 2 + 3 = 5 and 199.8 + 299.7 = 499.5; two halves give 2 × 0.5 = 1 and 2 × 49.95 = 99.9.
 */
const shows: [name: string, lines: SaleLine[], sales: PressedSale[], shown: number[][]][] = [
  ['raises the line of the same guest', [line()], [pressed({ quantity: 3 })], [[5, 499.5]]],
  [
    'begins a line for another guest',
    [line()],
    [pressed({}, { customerUid: null })],
    [
      [2, 199.8],
      [1, 99.9],
    ],
  ],
  [
    'begins one beside an older price',
    [line({ price: 90, amount: 180 })],
    [pressed()],
    [
      [2, 180],
      [1, 99.9],
    ],
  ],
  [
    'begins one beside a coupon',
    [line({ coupon })],
    [pressed()],
    [
      [2, 199.8],
      [1, 99.9],
    ],
  ],
  [
    'counts presses of several kinds together',
    [],
    [pressed(), pressed({ quantity: 2 })],
    [[3, 299.7]],
  ],
  ['sells shares of a piece', [], [pressed({ quantity: 2, quantityInPercent: 50 })], [[1, 99.9]]],
  [
    'gives every running time a line',
    [],
    [pressed({ quantity: 2 }, { priceTypeId: 2, price: 4 })],
    [
      [1, 0],
      [1, 0],
    ],
  ],
]
it.each(shows)('what is pressed %s', (_name, lines, sales, shown) => {
  expect(withPresses(lines, sales).map(({ quantity, amount }) => [quantity, amount])).toEqual(shown)
})

const piece = (saleId: number, quantity = 1) => ({ saleId, quantity, isPrinted: 0 as const })
/**
 * Pieces 1 and 2 stay in the line unless the case replaces the lists; the ids that follow are the
 * newer ones.
 */
const after = (given: Partial<SaleLine>, ...ids: number[]) => ({
  sales: [
    line({
      merged: [1, 2, ...ids],
      mergedWithQuantity: [1, 2, ...ids].map((id) => piece(id)),
      ...given,
    }),
  ],
})
/**
 * The ids expected are sorted upwards, whatever their order in the line, and an id repeats for
 * each piece sold under it.
 */
const finds: [name: string, after: { sales: SaleLine[] }, sale: PressedSale, found: number[]][] = [
  ['all that is new', after({}, 9, 8), pressed({ quantity: 2 }), [8, 9]],
  ['nothing among what was there before', after({}), pressed(), []],
  ['nothing of another guest', after({ customerUid: 'boris' }, 8), pressed(), []],
  ['it on another receipt of the guest', after({ receiptId: 71 }, 8), pressed(), [8]],
  [
    'nobody’s on its tile',
    after({ customerUid: null }, 8),
    pressed({}, { customerUid: null }),
    [8],
  ],
  [
    'nobody’s on no other tile',
    after({ customerUid: null, tileId: 4 }, 8),
    pressed({}, { customerUid: null }),
    [],
  ],
  [
    'each piece of a sale',
    { sales: [line({ mergedWithQuantity: [piece(8, 3)] })] },
    pressed({ quantity: 3 }),
    [8, 8, 8],
  ],
  [
    'time as one piece, however long it is',
    { sales: [line(readSale({ ...place, priceTypeId: 2, mergedWithQuantity: [piece(8, 85)] }))] },
    pressed({}, { priceTypeId: 2 }),
    [8],
  ],
  ['nothing of another share', after({}, 8), pressed({ quantityInPercent: 50 }), []],
]
// The default line ends with piece 2, so only ids above 2 count as new.
it.each(finds)('after a lost answer the picture has %s', (_name, picture, sale, found) => {
  expect(piecesSince(picture, sale, newestOf({ sales: [line()] }))).toEqual(found)
})

it('tells on which line the last piece has gone', () => {
  const sales = [
    line({ merged: [1, 9] }),
    line({ merged: [2], price: 120 }),
    line({ merged: [12], menuId: 6 }),
  ]
  // Piece 12 is higher but belongs to another menu position; of the other two lines, 9 beats 2.
  // Price plays no part in the match.
  expect(newestLine({ sales }, pressed())).toBe(sales[0])
})
