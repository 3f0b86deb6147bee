/*
 * Drives the floor's selection through the same calls a screen would make and checks what stays
 * chosen. Most cases share three sale lines and two guests, with a fresh selection built before
 * each; the cases on bills and on incoming answers put their own into the shared variable, which
 * the helpers read only when called. The answer cases also split lines through the local changes,
 * since a split has to outlive the replaced list.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { ref } from 'vue'
import { useLocalChanges } from './localChanges'
import { makeCustomer, makeReceipt, makeSaleLine, type SaleLine } from './records'
import { useSelection } from './selection'

/**
 * Ids run from 1 in array order, because the clicks below look a line up by id - 1. Receipt 70 is
 * shared by both guests and guest a has lines on two receipts, so the two groupings give different
 * results.
 */
const lines = [
  makeSaleLine({ id: 1, receiptId: 70, customerUid: 'a' }),
  makeSaleLine({ id: 2, receiptId: 70, customerUid: 'b' }),
  makeSaleLine({ id: 3, receiptId: 71, customerUid: 'a' }),
]
const customers = ['a', 'b'].map((uid) => makeCustomer({ uid }))
const [a, b] = customers as [(typeof customers)[0], (typeof customers)[0]]

let floor: ReturnType<typeof useSelection>
beforeEach(() => (floor = useSelection({ selling: ref(lines), customers: ref(customers) })))

describe('selected sale lines', () => {
  const chosen = () =>
    floor.selectedSelling.value.map((uid) => lines.find((line) => line.uid === uid)?.id)

  it.each([
    ['RECEIPTS', [1, 2], [1, 2]],
    ['RECEIPTS', [1, 3], [3]],
    ['CLIENTS', [1, 3], [1, 3]],
    ['CLIENTS', [1, 3, 2], [2]],
    ['CLIENTS', [1, 1], []],
    [undefined, [1, 2, 3], [1, 2, 3]],
  ] as const)('grouped by %s, clicks on %j leave %j', (groupBy, clicks, left) => {
    for (const id of clicks) floor.selectSelling({ item: lines[id - 1]!, groupBy })
    expect(chosen()).toEqual(left)
  })

  it('push a selected guest out', () => {
    floor.selectCustomerCard({ customer: a })
    // The first line chosen clears everything else, even though no other group was selected
    // before.
    floor.selectSelling({ item: lines[0]!, groupBy: 'CLIENTS' })
    expect(floor.selectedCustomers.value).toEqual([])
    expect(floor.selectedCustomerCard.value).toBeUndefined()
  })

  it('are forgotten when they name no line on screen', () => {
    floor.selectedSelling.value = ['rebuilt', lines[1]!.uid]
    floor.keepSelected(lines)
    expect(chosen()).toEqual([2])
  })
})

it('charges the wearer’s bills whole, and no other bill of those who share them', () => {
  // Guest b also has bill 71, so he isn't charged along with a, while c's bills 72 and 70 cover
  // all that d and a have. The empty list of e must not count as covered by everybody's bills.
  const seated = { a: [70], b: [70, 71], c: [72, 70], d: [72], e: [] }
  const guests = Object.entries(seated).map(([uid, receiptId]) => makeCustomer({ uid, receiptId }))
  floor = useSelection({ selling: ref([]), customers: ref(guests) })
  const payers = guests.map((customer) => {
    floor.letOrder(customer)
    return floor.payingCustomers.value.join('')
  })
  expect(payers).toEqual(['a', 'ba', 'cad', 'd', 'e'])
})

describe('an answer that others have caused', () => {
  const sale = (saleId: number) => ({ saleId, quantity: 1, isPrinted: 0 as const })
  const coffee = (...sales: number[]) =>
    makeSaleLine({
      id: sales[0],
      price: 240,
      quantity: sales.length,
      amount: 240 * sales.length,
      mergedWithQuantity: sales.map(sale),
    })
  const tea = () => makeSaleLine({ id: 9, mergedWithQuantity: [sale(9)] })
  const shown = (list: readonly SaleLine[]) =>
    list.map((line) => [line.quantity, line.amount, floor.selectedSelling.value.includes(line.uid)])

  // Sale 3 is the part split off. With 1, 2, 3 and 7 in the answer, three pieces for 720 remain
  // beside it; if it comes alone there is nothing to split, and if it is gone the choice goes too.
  it.each([
    ['nothing of it', [1, 2, 3], [[2, 480, false], [1, 240, true]]], // prettier-ignore
    ['a piece more', [1, 2, 3, 7], [[3, 720, false], [1, 240, true]]], // prettier-ignore
    ['without the rest', [3], [[1, 240, true]]],
    ['without the chosen part', [1, 2], [[2, 480, false]]],
  ])('keeps what was split off and chosen: %s', (_, now, expected) => {
    const selling = ref<SaleLine[]>([tea(), coffee(1, 2, 3)])
    floor = useSelection({ selling, customers: ref(customers) })
    const { splitSelling } = useLocalChanges({ ...floor, selling, moveSales: async () => {} })
    splitSelling({ saleId: 1, mergedWithQuantity: [sale(3)] })
    floor.selectSelling({ item: selling.value.at(-1)! })

    // The list must be replaced inside the callback, as the chosen sales and split parts are read
    // just before it runs.
    floor.keepingChoice(() => (selling.value = [tea(), coffee(...now)]))
    expect(shown(selling.value.slice(1))).toEqual(expected)
  })

  it('joins the parts of a line that is in payment, where it is charged whole', () => {
    // Two lines with the same id count as a split, the second being the part.
    const selling = ref<SaleLine[]>([coffee(1), { ...coffee(2), id: 1 }])
    floor = useSelection({ selling, customers: ref(customers) })
    const charged = { ...coffee(1, 2), sellingPrepayAt: '2027-03-05 16:00:00' }
    floor.keepingChoice(() => (selling.value = [charged]))
    expect(selling.value).toHaveLength(1)
  })
})

describe('selected guests', () => {
  it('hand the actions, and the receipt that new positions go to, back to the one before', () => {
    floor.selectCustomerCard({ customer: a, receiptId: 70 })
    floor.selectCustomerCard({ customer: b, viewUid: 'copy', receiptId: 71 })
    expect(floor.selectedCustomerReceiptId.value).toBe(71)
    // The receipt remembered for guest a comes back with him, so 71 doesn't linger.
    floor.unselectCustomerCard({ customer: b })
    expect(floor.selectedCustomers.value).toEqual(['a'])
    expect(floor.selectedCustomerCard.value?.uid).toBe('a')
    expect(floor.selectedCustomerReceiptId.value).toBe(70)
    floor.unselectCustomerCard({ customer: a })
    expect(floor.selectedCustomerCardUid.value).toBeNull()
  })

  it('give way to a receipt card', () => {
    floor.selectCustomerCard({ customer: a })
    floor.selectReceiptCard({ receipt: makeReceipt({ id: 70 }), viewUid: 'copy' })
    expect(floor.selectedCustomers.value).toEqual([])
    expect(floor.selectedReceiptCardId.value).toBe(70)
    floor.unselectReceiptCard()
    expect(floor.selectedReceiptCardId.value).toBeUndefined()
  })
})
