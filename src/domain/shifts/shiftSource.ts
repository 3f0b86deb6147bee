import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { asMeant } from '@/core/records'

type Id = number | string

/** An account with what the shift moved on it. */
export interface ShiftAccount {
  financeId: number
  accountName: string
  balanceBeforeOpen: number
  balanceAfterClose: number
  /** What the shift's receipts paid in, deposits spent included. */
  balance: number
  depositAmountSum: number
}

export interface ShiftWorker {
  userId: number
  userFio: string
  roleName: string
  workedMinutes: number
  salaryAmountReward: number
}

interface ShiftSummary {
  report: { finance: ShiftAccount[]; employee: ShiftWorker[] }
}

export interface ShiftReceipt {
  receiptId: number
  receiptOpenedAt: string
  receiptClosedAt: string | null
  /** "" and null at the reception. */
  tileName: string
  tileNumber: number | null
  receiptAddedUserId: number
  receiptAddedUserFio: string
  /** Who took the payment, or deleted the receipt. */
  receiptClosedUserId: number | null
  receiptClosedUserFio: string | null
  payedAmount: number | string
  comment: string | null
  discountSum: number | string
}

export interface DeletedReceipt extends ShiftReceipt {
  deletedAt: string
}

interface ShiftReceiptList {
  receipts: {
    totalSum: number
    totalDiscountSum: number
    receiptAverageSum: number
    totalReceipts: number
    receipts: ShiftReceipt[]
  }
  receiptsDeleted: DeletedReceipt[]
}

export interface ShiftSale {
  id: number
  saleId: number
  priceId: number
  /** The position's folder. */
  menuGroupId: number
  legalEntityId: number
  priceName: string
  priceMenu: number
  /** 1 is a fixed price, all others are priced by time. */
  priceTypeId: number
  unitId: number
  unitName: string
  /** Units; minutes of a price by time. */
  quantity: number
  payedSum: number
}

interface ShiftSaleFolder {
  id: number
  /** The folder above it. */
  menuGroupId: number
  menuGroupName: string
}

export interface ShiftSaleList {
  legalEntity: { id: number; name: string }[]
  priceFolder: ShiftSaleFolder[]
  sales: ShiftSale[]
  totalPayedSum: number
}

export interface ShiftClient {
  clientId: number | null
  /** A single blank for a guest without a client record. */
  clientFio: string
  customerStartedAt: string
  /** Empty while the guest is in. */
  customerEndedAt: string | null
  payedAmount: number
  receiptIds: Id[]
}

interface ShiftClientList {
  totalClient: number
  totalNewClient: number
  totalVisits: number
  clients: ShiftClient[]
}

export interface ShiftDeposit {
  clientId: number
  clientFio: string
  financeId: number
  accountName: string
  receiptId: Id
  createdUserId: number
  createdUserFio: string
  operation: string
  depositAmount: number
  createdAt: string
}

export interface ReceiptSale {
  priceId: number
  priceName: string
  clientId: number | null
  clientFio: string | null
  priceMenu: number
  unitName: string | null
  quantity: number
  payedSum: number
}

export interface ReceiptDeletedSale {
  priceId: number
  priceName: string
  quantity: number
  sellingDeletedUserFio: string | null
  comment: string
  deletedAt: string
}

export interface StatisticsReceiptDetail extends ShiftReceipt {
  finance: { financeId: number; accountName: string; payedAmount: number }[]
  discountPayedBonus: number
  depositAmount: number
  legalEntityId: number
  legalEntityName: string
  discountComment: string | null
  loyaltyId: number | null
  loyaltyName: string | null
  customer: { clientId: number | null; fio: string }[] | null
  totalCustomer: number
  bonusReceived: number
  totalCoupons: number
  totalCouponsSum: number
  sales: ReceiptSale[]
  salesDeleted: ReceiptDeletedSale[]
}

/** Where the report of a shift reads: the server answers the same records for every shift. */
export type ShiftSource = ReturnType<typeof shiftSource>

/** Without an id it is the shift that the server holds for current. */
function shiftSource(base: string, shiftId?: Id) {
  const shift = shiftId === undefined ? base : base + apiPath`/shift/${shiftId}`
  return {
    async getStatisticShift(): Promise<ShiftSummary> {
      const path = shiftId === undefined ? `${base}/shift` : shift
      const { report } = await http.get<ShiftSummary>(path)
      return { report: asMeant(report, { finance: [], employee: [] }) }
    },
    async getStatisticReceipts(): Promise<ShiftReceiptList> {
      const answer = await http.get<ShiftReceiptList>(`${shift}/receipts`)
      return {
        receipts: asMeant(answer.receipts, { receipts: [] }),
        receiptsDeleted: answer.receiptsDeleted ?? [],
      }
    },
    async getStatisticSales(): Promise<ShiftSaleList> {
      const answer = await http.get<ShiftSaleList>(`${shift}/sales`)
      const list = asMeant(answer, { legalEntity: [], priceFolder: [], sales: [] })
      const figures = { priceTypeId: 0, quantity: 0, payedSum: 0 }
      return { ...list, sales: list.sales.map((sale) => asMeant(sale, figures)) }
    },
    getStatisticClients: async () =>
      asMeant(await http.get<ShiftClientList>(`${shift}/clients`), { clients: [] }),
    getStatisticDeposits: async () =>
      asMeant(await http.get<{ deposits: ShiftDeposit[] }>(`${shift}/deposits`), { deposits: [] }),
    /** One receipt: open, closed or deleted. */
    async getReceipt(receiptId: Id): Promise<StatisticsReceiptDetail> {
      const answer = await http.get<StatisticsReceiptDetail>(base + apiPath`/receipt/${receiptId}`)
      const readQuantity = <S extends { quantity: number }>(sale: S) =>
        asMeant<{ quantity: number }>(sale, { quantity: 0 }) as S
      return {
        ...answer,
        finance: answer.finance ?? [],
        sales: (answer.sales ?? []).map(readQuantity),
        salesDeleted: (answer.salesDeleted ?? []).map(readQuantity),
      }
    },
  }
}

/** The terminal's current shift, open or last. */
export const terminalShiftSource = (cafeId: Id) =>
  shiftSource(apiPath`/api/cafe/${cafeId}/terminal/statistics`)

/** Any shift of a cafe. */
export const cafeShiftSource = (cafeId: Id, shiftId: Id) =>
  shiftSource(apiPath`/api/cafe/${cafeId}/finance/statistics`, shiftId)
