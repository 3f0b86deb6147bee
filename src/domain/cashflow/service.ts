import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Period } from '@/core/router/periodFromQuery'
import type {
  CashflowPayment,
  CashflowReport,
  DaySales,
  DayTotals,
  ReceiptSales,
  SupplyExpense,
} from './records'

type Rows<Row> = { data?: Row[] }

export const getOddsByPeriod = (cafeId: number, { from, to }: Period) =>
  http.ask<Partial<CashflowReport>>(apiPath`/api/cafe/${cafeId}/odds`, { from, to })

export const oddsXls = (cafeId: number, { from, to }: Period) =>
  http.file(apiPath`/api/cafe/${cafeId}/odds/export`, { from, to })

export const getOddsIncomesByType = (cafeId: number, type: string, { from, to }: Period) =>
  http.ask<Rows<CashflowPayment>>(apiPath`/api/cafe/${cafeId}/odds/income/${type}`, { from, to })

/** Supplies come line by line, everything else payment by payment. */
export const getOddsExpensesByType = <Row extends CashflowPayment | SupplyExpense>(
  cafeId: number,
  type: string,
  { from, to }: Period,
) => http.ask<Rows<Row>>(apiPath`/api/cafe/${cafeId}/odds/expenses/${type}`, { from, to })

/** The sales of a period by the days on which their shifts opened. */
export const postOddsDate = (cafeId: number, { from, to }: Period) =>
  http.ask<Rows<Partial<Record<keyof DayTotals, unknown>>>>(
    apiPath`/api/cafe/${cafeId}/odds/income/sales`,
    { from, to },
  )

/** The sales of one day, "DD.MM.YYYY". */
export const getCurrentOdds = (cafeId: number, day: string) =>
  http.get<DaySales>(apiPath`/api/cafe/${cafeId}/odds/income/sales/${day}`)

export const getCurrentCheck = (cafeId: number, checkId: string) =>
  http.get<{ check: ReceiptSales }>(apiPath`/api/cafe/${cafeId}/odds/income/sales/check/${checkId}`)
