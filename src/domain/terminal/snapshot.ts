import { asMeant } from '@/core/records'
import type { MenuFolder, MenuPosition } from '@/domain/menu/priceList'
import type { Department } from '@/domain/departments/departments'
import type { Booking } from './bookings/bookings'
import type { LoyaltyProgram } from '@/domain/payment/loyalty'
import type { FinanceAccountAnswer } from '@/domain/payment/precheck'
import {
  readCustomer,
  readReceipt,
  readSale,
  type Receipt,
  type SaleLine,
  type TerminalCustomer,
} from './records'
import type { TileAnswer } from './tiles'

/** An employee's own shift within the cafe's. */
export interface TerminalShiftUser {
  id: number
  userId: number
  fio: string
  openShift: string | null
  closeShift: string | null
}

export interface TerminalShift {
  shiftCafe: {
    id: number
    status: 'opened' | 'closed'
    start: string
    end: string
    open: string
    close: string
    previous: string
    beforeOpening: string
  }
  shiftUser: TerminalShiftUser[]
  canCloseShift: boolean
}

export const closedShift = (): TerminalShift => ({
  shiftCafe: {
    id: 0,
    status: 'closed',
    start: '',
    end: '',
    open: '',
    close: '',
    previous: '',
    beforeOpening: '',
  },
  shiftUser: [],
  canCloseShift: false,
})

export function readShift(answer: TerminalShift): TerminalShift {
  const shift = asMeant(answer, closedShift())
  // A cafe without a working day in its week has no shift of its own.
  return { ...shift, shiftCafe: shift.shiftCafe ?? closedShift().shiftCafe }
}

/** The cafe's rules for its terminal. */
interface TerminalCafeSettings {
  delPosition: boolean
  requiredComment: boolean
  timeChange: boolean
  periodOfTime: number
  round: boolean
  discountComment: boolean
}

export const defaultCafeSettings = (): TerminalCafeSettings => ({
  delPosition: false,
  requiredComment: false,
  timeChange: false,
  periodOfTime: 120,
  round: false,
  discountComment: false,
})

export interface Bracelet {
  nfcUid: string
  cafeId: number
  name: string
  number: string
  /** Its card in the access control, where there is one. */
  outsideId: number | string | null
}

/** An entry of a list that screens look names up in. */
interface Lookup {
  id: number
  name: string
}

/** What every operation of the floor is answered with: always the whole cafe. */
export interface TerminalUpdate {
  receipts: Receipt[]
  customers: Partial<TerminalCustomer>[]
  department: Partial<Department<TileAnswer>>[]
  sales: Partial<SaleLine>[]
}

/** What the terminal loads when it opens. */
export interface TerminalSnapshot extends TerminalUpdate, Lookups {
  shift: TerminalShift
  booking: Partial<Booking>[]
  menu: { menuFolder: Partial<MenuFolder>[]; menuPosition: Partial<MenuPosition>[] }
  cafeSettings: TerminalCafeSettings
}

/** Lists that the terminal keeps as they are sent. */
export interface Lookups {
  finance: FinanceAccountAnswer[]
  loyaltyPrograms: LoyaltyProgram[]
  taxForm: Lookup[]
  /** `tax` is a share, such as "0.2". */
  taxRate: (Lookup & { tax: string })[]
  unit: (Lookup & { unitName: string; interName: string })[]
  durationUnit: (Lookup & { value: string })[]
  /** Printer settings of the legal entities. */
  settingsKkm: object[]
  nfc: Bracelet[]
}

const lists = {
  receipts: [],
  customers: [],
  department: [],
  sales: [],
  booking: [],
  finance: [],
  loyaltyPrograms: [],
  taxForm: [],
  taxRate: [],
  unit: [],
  durationUnit: [],
  settingsKkm: [],
  nfc: [],
} satisfies Partial<TerminalSnapshot>

/** An answer of the floor as it is meant, however the server writes it. */
export function readPicture<T extends TerminalUpdate>(answer: T): T {
  const picture = asMeant<T>(answer, lists as object)
  picture.customers = picture.customers.map(readCustomer)
  picture.receipts = picture.receipts.map(readReceipt)
  picture.sales = picture.sales.map(readSale)
  return picture
}
