/*
 * Checks the document for the fiscal register from end to end: a receipt is built with its
 * payments, recalculated with a discount and turned into items, payments and a total. The cases
 * cover which money and lines get in, when there is no document, and how prices, units and taxes
 * are told. One case also compares the prices with those of the printed bill.
 */
import { expect, it } from 'vitest'
import { emptyBillPreview } from '@/domain/cafe/records'
import { makeFiscalDocument } from './fiscalDocument'
import { makeFinanceAccount, makePrecheckReceipt, type PrecheckReceipt } from './precheck'
import { makePrecheckBill } from './precheckBill'
import { calculated, changeDiscount } from './precheckCalculator'
import { makeReceipt, makeSaleLine, type SaleLine } from '@/domain/terminal/records'

/**
 * The second rate is there to fail: taxCodes has an entry for 0.2 but none for 0.18.
 */
const lookups = {
  taxRate: [
    { id: 1, name: '20 %', tax: '0.2' },
    { id: 2, name: '18 %', tax: '0.18' },
  ],
  unit: [{ id: 1, name: 'штука', unitName: 'шт', interName: '' }],
}

const card = { id: 1, isElectronic: true, isFiscal: true }
const cash = { id: 2, isElectronic: false, isFiscal: true }
const own = { id: 3, isElectronic: false, isFiscal: false }
const line = (amount: number, rest: Partial<SaleLine> = {}) =>
  makeSaleLine({ price: amount, amount, quantity: 1, isFiscal: true, unitId: 1, ...rest })

type Paid = [account: typeof card, value: number]

/**
 * Payments are put on the receipt first and the discount is applied afterwards by the calculator,
 * so the values passed in should already fit the discounted sum, as 70 and 50 do for goods of 150
 * less 30.
 */
function documentOf(
  fiscalPolicy: PrecheckReceipt['fiscalPolicy'],
  selling: SaleLine[],
  accounts: Paid[],
  deposits: Paid[] = [],
  discount = 0,
) {
  const receipt = makePrecheckReceipt({
    receiptId: 7,
    receipt: makeReceipt({ id: 7 }),
    legalEntityId: 1,
    customers: [],
    selling,
    accounts: accounts.map(([account, value]) =>
      makeFinanceAccount({ ...account, value } as never),
    ),
    depositAccounts: deposits.map(
      ([account, value]) =>
        ({
          ...account,
          id: `d${account.id}`,
          value,
          depositBalance: value,
          isDeposit: true,
        }) as never,
    ),
    fiscalPolicy,
  })
  return makeFiscalDocument(
    calculated(receipt, (copy) => changeDiscount(copy, discount)),
    null,
    lookups as never,
  )
}

// In the last row the goods cost 1000, but only 700 goes through the register. The 300 from the
// deposit outside of it comes off the lines by their share, three tenths each: 800 becomes 560 and
// 200 becomes 140. In the first row the whole discount falls on the fiscal line, 100 - 30 = 70.
it.each([
  [
    'only the fiscal part, less its discount',
    documentOf(
      'SEMI',
      [line(100), line(50, { isFiscal: false })],
      [
        [card, 70],
        [own, 50],
      ],
      [],
      30,
    ),
    [70],
    [['electronically', 70]],
  ],
  [
    'a deposit by the kind of its account',
    documentOf('ALL', [line(1000)], [[card, 700]], [[cash, 300]]),
    [1000],
    [
      ['electronically', 700],
      ['cash', 300],
    ],
  ],
  [
    'no more goods than money, where a deposit outside of the register pays too',
    documentOf(
      'SEMI',
      [line(800), line(200)],
      [
        [card, 700],
        [own, 0],
      ],
      [[own, 300]],
    ),
    [560, 140],
    [['electronically', 700]],
  ],
])('holds %s', (_, document, sums, payments) => {
  expect(document!.items.map(({ sum }) => sum)).toEqual(sums)
  expect(document!.payments.map(({ type, sum }) => [type, sum])).toEqual(payments)
  // The register's total has to equal its payments, not the price of the goods.
  expect(document!.total).toBe(payments.reduce((total, [, sum]) => total + Number(sum), 0))
})

it('is made only where something is paid fiscally', () => {
  expect(documentOf('OFF', [line(100, { isFiscal: false })], [[own, 100]])).toBeNull()
  // Here the policy is fiscal, but a discount of 100 on goods of 100 leaves nothing to pay, and a
  // total of 0 gives no document.
  expect(documentOf('ALL', [line(100)], [[card, 0]], [], 100)).toBeNull()
})

it('shows what the time has cost, not the tariff, as does the bill', () => {
  // The price of 4 is the tariff, and 4 times 2 is far from the amount. The piece price expected
  // is 510.1 / 2 = 255.05, while for the tea 640 / 2 gives its ordinary 320.
  const time = line(510.1, { price: 4, quantity: 2, priceTypeId: 2 })
  const tea = line(640, { price: 320, quantity: 2 })
  const document = documentOf('ALL', [time, tea], [[card, 1150.1]])!
  expect(document.items.map(({ price }) => price)).toEqual([255.05, 320])
  const receipt = { receipt: makeReceipt(), selling: [time, tea], discount: 0 }
  const bill = makePrecheckBill(receipt as never, emptyBillPreview())
  expect(bill.positions.map(({ price }) => price)).toEqual([255.05, 320])
  // A printer knows no page that a path could start from.
  expect(bill.qrUrlString).toBe(`${location.origin}/upload/qr-code-review-default.png`)
})

it('tells each tax, and names the position whose tax no register knows', () => {
  const document = documentOf('ALL', [line(1, { taxRateId: 1 }), line(1)], [[card, 2]])
  expect(document!.items.map(({ tax }) => tax.type)).toEqual(['vat20', 'none'])
  expect(document!.items[0]!.measurementUnit).toBe('шт.')
  const old = line(1, { taxRateId: 2, positionName: 'Чай' })
  // A line without a known rate passes as none, but a rate that has no code stops the whole
  // document. The payload carries the position's name so that the cashier can find it.
  expect(() => documentOf('ALL', [old], [[card, 1]])).toThrow(
    expect.objectContaining({ message: 'Not found rate tax', payload: 'Чай' }),
  )
})
