import { withDefaults } from '@/core/records'

/** A category of the report; its `code` names what lies behind it. */
export interface CashflowCategory {
  name: string
  sum: number
  code?: string
}

/** One side of the report, with its own total. */
interface CashflowSection {
  name: string
  sum: number
  category: CashflowCategory[]
}

export interface CashflowReport {
  income: CashflowSection
  expenses: CashflowSection
}

const makeSection = (source?: Partial<CashflowSection>) =>
  withDefaults<CashflowSection>(source, { name: '', sum: 0, category: [] })

export const makeReport = (source?: Partial<CashflowReport>): CashflowReport => ({
  income: makeSection(source?.income),
  expenses: makeSection(source?.expenses),
})

/** Money that came in or went out by hand. */
export interface CashflowPayment {
  createDate: string
  from: string
  where: string
  amount: number
  who: string
  comment: string
}

/** One line of a supply that was paid for. */
export interface SupplyExpense {
  supplyDate: string
  suppliersName: string
  groupName: string
  name: string
  price: number
  /** Packages. */
  amount: number
  sum: number
  fio: string
  supplyComment: string
}

/** What the shifts of one day have sold. */
export interface DayTotals {
  date: string
  sum: number
  /** Guests. */
  clientAmount: number
  newClient: number
  averageCheck: number
  /** Receipts. */
  transactionAmount: number
}

export const makeDayTotals = (source: Partial<Record<keyof DayTotals, unknown>>): DayTotals =>
  withDefaults<DayTotals>(source, {
    date: '',
    sum: 0,
    clientAmount: 0,
    newClient: 0,
    averageCheck: 0,
    transactionAmount: 0,
  })

export interface RemovedLine {
  checkId: number
  tableNumber: number | string | null
  tableName: string | null
  /** Sold and removed. */
  dateOpen: string
  dateClose: string
  /** `sum` is the price of one. */
  selling: { positionName: string; amount: number; sum: number }
  fio: string
  comment: string | null
}

export interface DayReceipt {
  id?: number
  checkId: number
  tableNumber: number | string | null
  tableName: string | null
  dateOpenCheck: string
  dateCloseCheck: string
  numberOfGuests: number
  sum: number
  fio: string
  /** Lines were removed from it. */
  delSelling: unknown
  discountComment: string | null
}

/** What one price by time has brought. */
interface SoldTime {
  guestTotal: number
  /** The same time in hours and in minutes. */
  amountHour: number
  amountMin: number
  sum: number
}

export interface SoldPosition {
  positionName: string
  amount: number
  priceMenu: number
  sum: number
  parentFolderId: number
}

interface SoldFolder {
  id: number
  parentFolderId: number
  folderName: string
}

export interface DaySales {
  discountPayedBonus: number
  discountSum: number
  sum: number
  workers: { fio: string }[]
  checks: DayReceipt[]
  /** Some days come without. */
  delSelling?: RemovedLine[]
  selling: { guests: SoldTime[]; menu: SoldPosition[] }
  menuFolder: SoldFolder[]
}

export interface ReceiptSales {
  discountPayedBonus: number
  discountSum: number
  sum: number
  fio: string
  loyalty: { title: string } | null
  discountComment: string | null
  /** `sum` is the price of one. */
  selling: { id: number; positionName: string; amount: number; sum: number; payedSum: number }[]
  delSelling: RemovedLine[]
}
