import dayjs from 'dayjs'
import { roundTo } from '@/core/format/money'
import { serverTime } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { asMeant, withDefaults } from '@/core/records'
import { newUuid, nextKey } from '@/core/uuid'
import { plainName } from '@/domain/clients/records'
import { PriceType } from '@/domain/menu/priceList'

/** Ids of the server are numbers; those from an address, and those made on the device, are texts. */
export type Id = number | string

/** The present moment as the server writes it. */
export const utcNow = (format = serverTime) => dayjs.utc(serverNow()).format(format)

/** What a client has left on a money account. */
export interface ClientDeposit {
  financeId: number
  depositBalance: number
  accountName: string
}

/** The client record as the terminal's answers carry it. */
export interface FloorClient {
  id: number
  firstName: string
  lastName: string
  middleName: string
  avatar: string
  deposit: ClientDeposit[]
  loyaltyId?: number | null
  bonusBalance?: number
  loyaltyBillSum?: number
}

/** A coupon that a guest holds. */
export interface CustomerCoupon {
  id: number
  clientId: number
  name: string
  dateWriteOff: string
  uid?: string
  internalName?: string
  dateEnd?: string | null
  discountAmount?: number | null
  partnerRewardAmountShare?: number | null
}

/** Somebody who is on the floor now. */
export interface TerminalCustomer {
  _id: string
  uid: string
  /** Always the same as `uid`. */
  id: string
  /** The bracelet that the guest wears, or "". */
  nfcUid: string
  fio: string
  clientId: number | null
  client: FloorClient | null
  /** The guest's open receipts. */
  receiptId: Id[]
  /** None at the reception. */
  tileId: number | null
  departmentId: number | null
  customerStartedAt: string
  coupons: CustomerCoupon[]
}

const customerDefaults: TerminalCustomer = {
  _id: '',
  uid: '',
  id: '',
  nfcUid: '',
  fio: '',
  clientId: null,
  client: null,
  receiptId: [],
  tileId: null,
  departmentId: null,
  customerStartedAt: '',
  coupons: [],
}

export function makeCustomer(source?: Partial<TerminalCustomer>): TerminalCustomer {
  const customer = withDefaults(source, customerDefaults)
  customer._id = nextKey()
  customer.uid ||= newUuid()
  customer.id = customer.uid
  customer.fio ||= (customer.client && plainName(customer.client)) || 'Клиент'
  customer.customerStartedAt ||= utcNow()
  return customer
}

export function customerAvatar(customer: Pick<TerminalCustomer, 'client'>): string {
  return customer.client?.avatar || '/icons/user-default.png'
}

/** A guest as an answer of the floor has him: what he lacks may come as 0. */
export const readCustomer = (customer: Partial<TerminalCustomer>): Partial<TerminalCustomer> => ({
  ...customer,
  clientId: customer.clientId || null,
  tileId: customer.tileId || null,
})

/** An open receipt. */
export interface Receipt {
  legalEntityId: number
  id: Id
  tileId: number | null
  /** The guests on it, by their uids. */
  customerUid: string[]
  saleId: number[]
  receiptOpenedAt: string
  /** A pre-check has put it into payment. */
  readyToPay: boolean
}

export function makeReceipt(source?: Partial<Receipt>): Receipt {
  return withDefaults<Receipt>(source, {
    legalEntityId: 0,
    id: newUuid(),
    tileId: null,
    customerUid: [],
    saleId: [],
    receiptOpenedAt: utcNow(),
    readyToPay: false,
  })
}

/** A receipt of an answer: it goes back to the server whole. */
export const readReceipt = (receipt: Receipt): Receipt => ({
  ...asMeant(receipt, { customerUid: [], saleId: [], readyToPay: false }),
  tileId: receipt.tileId || null,
})

/** One of the server's sales behind a line: a share, a piece, or several of one request. */
export interface MergedSale {
  saleId: number
  quantity: number
  /** Whether a department's printer has had it. */
  isPrinted: 0 | 1
}

/** A line of a receipt; it may stand for several sales of the server. */
export interface SaleLine {
  _id: string
  id: number
  /** New with every answer, so that none leaves a line selected. Lists are keyed by `lineKey`. */
  uid: string
  positionName: string
  type: string
  tileId: number | null
  receiptId: Id
  menuId: number
  customerUid: string | null
  sellingOpenedAt: string
  /** When the pre-check was made; a price by time stops there. */
  sellingPrepayAt: string | null
  quantity: number
  price: number
  /** `PriceType` of the position. */
  priceTypeId: number
  amount: number
  discount: number
  toPay: number
  priceWithDiscount: number
  isFiscal: boolean
  merged: number[]
  mergedWithQuantity: MergedSale[]
  taxRateId: number
  unitId: number
  coupon: { id: number; uid: string; name: string } | null
  /** How much of the quantity the department tickets have had. */
  printAmount: number
  /** The departments that prepare the position. */
  departmentId: number[]
  /** One of them has its order printer on. */
  printDepartment: boolean
  /** Nothing of the line waits for a ticket. */
  isPrinted: boolean
}

const saleLineDefaults: SaleLine = {
  _id: '',
  id: 0,
  uid: '',
  positionName: '',
  type: 'menu',
  tileId: null,
  // A number, or the UUID of a new receipt.
  receiptId: '',
  menuId: 0,
  customerUid: null,
  sellingOpenedAt: '',
  sellingPrepayAt: null,
  quantity: 1,
  price: 0,
  priceTypeId: 1,
  amount: 0,
  discount: 0,
  toPay: 0,
  priceWithDiscount: 0,
  isFiscal: false,
  merged: [],
  mergedWithQuantity: [],
  taxRateId: 0,
  unitId: 0,
  coupon: null,
  printAmount: 0,
  departmentId: [],
  printDepartment: false,
  isPrinted: true,
}

/** A line of an answer, before anything is made of it; what it lacks may come as "" or 0. */
export function readSale(sale: Partial<SaleLine>): Partial<SaleLine> {
  const line = asMeant(sale, saleLineDefaults)
  const isTimed = (line.priceTypeId ?? PriceType.fixed) !== PriceType.fixed
  line.mergedWithQuantity = line.mergedWithQuantity?.map((one) => ({
    ...asMeant<MergedSale>(one, { quantity: 1, isPrinted: 0 }),
    // A server may count minutes here: it is one piece all the same.
    ...(isTimed && { quantity: 1 }),
  }))
  for (const field of ['customerUid', 'tileId', 'sellingPrepayAt', 'coupon'] as const) {
    line[field] ||= null
  }
  return line
}

export function makeSaleLine(source?: Partial<SaleLine>): SaleLine {
  const line = withDefaults(source, saleLineDefaults)
  line._id = nextKey()
  line.uid = nextKey()
  line.sellingOpenedAt ||= utcNow()
  line.toPay ||= roundTo(line.amount - line.discount)
  line.priceWithDiscount ||= line.toPay / line.quantity
  return line
}
