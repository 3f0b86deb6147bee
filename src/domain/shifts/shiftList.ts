import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { asMeant } from '@/core/records'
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
export async function shiftsInfo(cafeId: number, { from, to }: Period): Promise<ShiftTotals[]> {
  const path = apiPath`/api/cafe/${cafeId}/finance/statistics`
  const rows = await http.list<ShiftTotals>(path, { from, to })
  return rows.map((row) => asMeant(row, { customerAmount: 0 }))
}
