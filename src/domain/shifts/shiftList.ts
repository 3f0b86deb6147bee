import { apiPath } from '@/core/http/apiPath'
import { daysToUtc } from '@/core/format/utc'
import { http } from '@/core/http/http'
import { asMeant } from '@/core/records'
import { closedPeriod, type Period } from '@/core/router/periodFromQuery'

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
export async function shiftsInfo(cafeId: number, period: Period): Promise<ShiftTotals[]> {
  const path = apiPath`/api/cafe/${cafeId}/finance/statistics`
  const rows = await http.list<ShiftTotals>(path, daysToUtc(closedPeriod(period)))
  return rows.map((row) => asMeant(row, { customerAmount: 0 }))
}
