/*
 * Requests the cashflow data of one cafe, from the whole report down to a single receipt. Requests
 * for a period pass it through daysToUtc first, while a day or a receipt is named in the path. The
 * two functions that load a day or a receipt also hand the answer to asMeant with empty lists for
 * the fields that should hold lists.
 */
import { apiPath } from '@/core/http/apiPath'
import { daysToUtc } from '@/core/format/utc'
import { http } from '@/core/http/http'
import { asMeant } from '@/core/records'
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

/**
 * Either side of the report may be absent from the answer; makeReport supplies the defaults for
 * it.
 */
export const getOddsByPeriod = (cafeId: number, period: Period) =>
  http.ask<Partial<CashflowReport>>(apiPath`/api/cafe/${cafeId}/odds`, daysToUtc(period))

export const oddsXls = (cafeId: number, period: Period) =>
  http.file(apiPath`/api/cafe/${cafeId}/odds/export`, daysToUtc(period))

export const getOddsIncomesByType = (cafeId: number, type: string, period: Period) =>
  http.ask<Rows<CashflowPayment>>(
    apiPath`/api/cafe/${cafeId}/odds/income/${type}`,
    daysToUtc(period),
  )

/** Supplies come line by line, everything else payment by payment. */
export const getOddsExpensesByType = <Row extends CashflowPayment | SupplyExpense>(
  cafeId: number,
  type: string,
  period: Period,
) => http.ask<Rows<Row>>(apiPath`/api/cafe/${cafeId}/odds/expenses/${type}`, daysToUtc(period))

/** The sales of a period by the days on which their shifts opened. */
export const postOddsDate = (cafeId: number, period: Period) =>
  http.ask<Rows<Partial<Record<keyof DayTotals, unknown>>>>(
    apiPath`/api/cafe/${cafeId}/odds/income/sales`,
    daysToUtc(period),
  )

/** The sales of one day, "DD.MM.YYYY". */
export async function getCurrentOdds(cafeId: number, day: string): Promise<DaySales> {
  const path = apiPath`/api/cafe/${cafeId}/odds/income/sales/${day}`
  // `delSelling` gets no default here, as its type lets a day come without it.
  const sales = asMeant(await http.get<DaySales>(path), { workers: [], checks: [], menuFolder: [] })
  // `selling` holds lists of its own, so it needs a second call with their defaults.
  return { ...sales, selling: asMeant(sales.selling, { guests: [], menu: [] }) }
}

export async function getCurrentCheck(cafeId: number, checkId: string): Promise<ReceiptSales> {
  const path = apiPath`/api/cafe/${cafeId}/odds/income/sales/check/${checkId}`
  // The receipt comes wrapped in a `check` field, which is taken off here.
  const { check } = await http.get<{ check: ReceiptSales }>(path)
  return asMeant(check, { selling: [], delSelling: [] })
}
