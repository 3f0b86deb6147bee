import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Period } from '@/core/router/periodFromQuery'

/** What a shift comes to, as the list of all shifts shows it. */
export interface ShiftTotals {
  changeId: number
  changeOpen: string
  /** None while the shift is open. */
  changeClose: string | null
  customerAmount: number
  receiptAverageSum: number
  totalSum: number
}

/** The shifts that were opened in a period, newest first. */
export const shiftsInfo = (cafeId: number, { from, to }: Period) =>
  http.list<ShiftTotals>(apiPath`/api/cafe/${cafeId}/finance/statistics`, { from, to })
