import { ApplicationError } from '@/core/errors'
import { roundTo, sumOf } from '@/core/format/money'
import { newUuid } from '@/core/uuid'
import { sameValue } from '@/core/values'
import type { EntityPrinter } from '@/domain/printing/entityPrinter'
import type { FiscalOperation } from '@/domain/printing/printService'
import { spreadOver } from './discountShares'
import {
  accountsSum,
  kindOf,
  piecePrice,
  type DepositAccount,
  type FinanceAccount,
  type PrecheckReceipt,
} from './precheck'
import type { SaleLine } from '@/domain/terminal/records'
import type { Lookups } from '@/domain/terminal/snapshot'

interface FiscalPayment {
  type: 'electronically' | 'cash'
  sum: number
}

/** What the fiscal register prints of a payment; the server keeps the same document. */
export interface FiscalDocument extends FiscalOperation {
  receiptId: number
  items: ReturnType<typeof positionOf>[]
  payments: FiscalPayment[]
  clientInfo: { emailOrPhone: string; name: string; vatin: string }
  notPrint: boolean
  typeCheck: number
  IdCommand: string
  total: number
}

const taxCodes: Record<string, string> = { '0.0': 'vat0', '0.1': 'vat10', '0.2': 'vat20' }

/** The document of a payment, or null where no money goes through the fiscal accounts. */
export function makeFiscalDocument(
  { receiptId, fiscalPolicy, accounts, depositAccounts, selling }: PrecheckReceipt,
  printer: EntityPrinter | null,
  lookups: Pick<Lookups, 'taxRate' | 'unit'>,
): FiscalDocument | null {
  if (fiscalPolicy === 'OFF') return null
  // A deposit is of the kind of the account that holds it.
  const kindOn = (one: FinanceAccount | DepositAccount) =>
    kindOf(accounts.find(({ id }) => one.isDeposit && sameValue(id, one.financeId)) ?? one)
  const payments = (['electronically', 'cash'] as const).map((type): FiscalPayment => {
    const paidSo = [...accounts, ...depositAccounts].filter(
      (one) => kindOn(one).onRegister === type,
    )
    return { type, sum: accountsSum(paidSo, { isFiscal: true }) }
  })
  const total = sumOf(payments, ({ sum }) => sum)
  if (total <= 0) return null
  return {
    receiptId: Number(receiptId),
    items: paidLines(selling, total).map((line) => positionOf(line, lookups)),
    payments: payments.filter((payment) => payment.sum !== 0),
    clientInfo: { emailOrPhone: '', name: '', vatin: '' },
    operator: {
      name: String(printer?.cashierName ?? ''),
      vatin: String(printer?.cashierInn ?? ''),
    },
    notPrint: false,
    typeCheck: 0,
    IdCommand: '',
    total,
  }
}

/**
 * The fiscal lines with what was paid for them here. A register refuses to sell for more than it is
 * paid: what a deposit outside of it has covered comes off the lines.
 */
function paidLines(selling: readonly SaleLine[], total: number): SaleLine[] {
  const lines = selling.filter((line) => line.isFiscal).map((line) => ({ ...line }))
  const paidElsewhere = roundTo(sumOf(lines, (line) => line.toPay) - total)
  if (paidElsewhere > 0) spreadOver(lines, paidElsewhere)
  return lines
}

function positionOf(line: SaleLine, { taxRate, unit }: Pick<Lookups, 'taxRate' | 'unit'>) {
  const price = piecePrice(line)
  const measure = unit.find((one) => sameValue(one.id, line.unitId))
  return {
    validationSchema: null,
    _id: newUuid(),
    type: 'position',
    name: line.positionName,
    price,
    /** How many, not how much. */
    amount: line.quantity,
    priceWithoutDiscount: price,
    priceWithDiscount: line.priceWithDiscount,
    sum: roundTo(line.toPay),
    sumWithoutDiscount: line.amount,
    infoDiscountAmount: line.discount,
    paymentObject: 'commodity',
    paymentMethod: 'fullPayment',
    tax: { type: taxCodeOf(line, taxRate) },
    measurementUnit: measure?.interName || 'шт.',
    nomenclatureCode: { type: '', gtin: '', serial: '' },
  }
}

function taxCodeOf(line: SaleLine, rates: Lookups['taxRate']): string {
  const rate = rates.find((one) => sameValue(one.id, line.taxRateId))
  if (!rate) return 'none'
  const code = taxCodes[rate.tax]
  // The line's name tells the cashier which position to mend.
  if (!code) throw new ApplicationError('Not found rate tax', line.positionName)
  return code
}
