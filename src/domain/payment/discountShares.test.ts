/*
 * Checks on two lines, 600 and 270, which of them a discount of 87 lowers, depending on whether it
 * was given by hand or by a program.
 */
import { expect, test } from 'vitest'
import { makeReceipt, makeSaleLine } from '@/domain/terminal/records'
import { spreadDiscount } from './discountShares'
import { makePrecheckReceipt } from './precheck'

test.each([
  ['given by hand comes off all lines', 87, [540, 243]],
  ['of a program comes off those that it covers', 0, [513, 270]],
])('a discount %s', (_, discountReceipt, toPay) => {
  const receipt = makePrecheckReceipt({
    receiptId: 1,
    receipt: makeReceipt({ id: 1, legalEntityId: 1 }),
    legalEntityId: 1,
    customers: [],
    selling: [600, 270].map((amount, index) => makeSaleLine({ id: index + 1, amount })),
    accounts: [],
    depositAccounts: [],
    fiscalPolicy: 'OFF',
    discount: 87,
    discountReceipt,
  })
  // Only the first line is passed as covered. By hand, 87 of 870 is a tenth off each line: 540 and
  // 243. By program, the first bears it alone: 600 - 87 = 513.
  spreadDiscount(receipt, receipt.selling.slice(0, 1))
  expect(receipt.selling.map((line) => line.toPay)).toEqual(toPay)
})
