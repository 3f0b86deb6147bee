import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'

/** The report of the current shift, or the rows of one of its tabs; the server knows the shift. */
export const getShiftStatistics = <T>(
  cafeId: number,
  _shiftId?: number | string,
  tab: 'shift' | 'receipts' | 'sales' | 'clients' | 'deposits' = 'shift',
) => http.get<T>(apiPath`/api/cafe/${cafeId}/terminal/statistics/${tab}`)

/** One receipt of the shift, open, closed or deleted. */
export const getReceiptStatistics = <T>(cafeId: number, receiptId: number | string) =>
  http.get<T>(apiPath`/api/cafe/${cafeId}/terminal/statistics/receipt/${receiptId}`)
