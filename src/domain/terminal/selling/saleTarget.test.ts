/*
 * Checks which receipt and guest a picked position is sold to, and which receipt a new guest
 * joins, on small floors written out as plain records. Each row lays a few selected cards over an
 * empty selection, calls one of the two functions with a grouping and compares the ids that come
 * back. The floors are shared between rows and only read, so the order of the rows doesn't matter.
 */
import { expect, it } from 'vitest'
import { receiptToJoin, saleTarget, type SelectedCards, type TileFloor } from './saleTarget'

const none: SelectedCards = {
  selectedReceiptCardId: undefined,
  receiptParentCustomerUid: null,
  selectedCustomerCardUid: null,
  selectedCustomerReceiptId: null,
}
/** Anna on receipts 7 and 8, Ben on 8, Cleo without one; nobody sits on receipt 6. */
const full: TileFloor = {
  customers: [
    { uid: 'anna', receiptId: [7, 8] },
    { uid: 'ben', receiptId: [8] },
    { uid: 'cleo', receiptId: [] },
  ],
  receipts: [
    { id: 6, customerUid: [] },
    { id: 7, customerUid: ['anna'] },
    { id: 8, customerUid: ['anna', 'ben'] },
  ],
}
/**
 * Without receipt 6 the first one is 7, where Anna sits, so a sale with nothing selected finds a
 * guest too: [7, 'anna'] instead of [6, null].
 */
const shared: TileFloor = { ...full, receipts: full.receipts.slice(1) }
const empty: TileFloor = { customers: [], receipts: [] }

const guest = (uid: string, receiptId: number | null = null) => ({
  selectedCustomerCardUid: uid,
  selectedCustomerReceiptId: receiptId,
})
/**
 * The id may be a string: '8' has to find receipt 8, and the floor's own number comes back.
 */
const receipt = (id: number | string, under: string | null = null) => ({
  selectedReceiptCardId: id,
  receiptParentCustomerUid: under,
})

// Grouped by receipts, a selected receipt leaves out the guest it was picked under; grouped by
// guests it keeps him: [8, null] against [8, 'ben']. Receipt 99 and guest 'dan' are on no floor,
// so they count as not selected.
it.each<[string, TileFloor, 'CLIENTS' | 'RECEIPTS', Partial<SelectedCards>, unknown[]]>([
  ['the selected receipt', full, 'RECEIPTS', receipt('8', 'ben'), [8, null]],
  ['the receipt under which the guest was picked', full, 'RECEIPTS', guest('anna', 8), [8, 'anna']],
  ['a picked guest whose receipt has gone', full, 'RECEIPTS', guest('ben', 99), [null, 'ben']],
  ['the first receipt, on which nobody sits', full, 'RECEIPTS', {}, [6, null]],
  ['the first receipt and its first guest', shared, 'RECEIPTS', {}, [7, 'anna']],
  ['the selected guest', full, 'CLIENTS', guest('ben'), [8, 'ben']],
  ['a guest without a receipt', full, 'CLIENTS', guest('cleo'), [null, 'cleo']],
  ['the receipt picked under a guest', full, 'CLIENTS', receipt(8, 'ben'), [8, 'ben']],
  ['the first guest', full, 'CLIENTS', {}, [7, 'anna']],
  ['the first guest, as the selected one has left', full, 'CLIENTS', guest('dan'), [7, 'anna']],
  ['nobody yet', empty, 'CLIENTS', {}, [null, null]],
  ['no receipt yet', empty, 'RECEIPTS', {}, [null, null]],
])('a position goes to %s', (_, floor, groupBy, selected, [receiptId, customerUid]) => {
  expect(saleTarget(floor, { ...none, ...selected }, groupBy)).toEqual({ receiptId, customerUid })
})

// Cleo gives null rather than Anna's 7: the first guest stands in only when no guest is selected
// or has laid a bracelet down.
it.each<[string, TileFloor, 'CLIENTS' | 'RECEIPTS', Partial<SelectedCards>, unknown]>([
  ['the selected receipt', full, 'RECEIPTS', receipt(7), 7],
  ['a receipt of his own', full, 'RECEIPTS', {}, null],
  ['the receipt of the selected guest', full, 'CLIENTS', guest('ben'), 8],
  [
    'that of whoever has laid his bracelet down',
    full,
    'CLIENTS',
    { orderingCustomerUid: 'ben' },
    8,
  ],
  ['the receipt of the first guest', full, 'CLIENTS', {}, 7],
  ['none beside a guest without one', full, 'CLIENTS', guest('cleo'), null],
  ['none on an empty tile', empty, 'CLIENTS', {}, null],
])('a new guest joins %s', (_, floor, groupBy, selected, receiptId) => {
  expect(receiptToJoin(floor, { ...none, ...selected }, groupBy)).toBe(receiptId)
})
