/*
 * Talks to the server about a cafe's goods documents: what they choose from, the journal, the
 * details of a supply, a movement or a write-off, and the change or deletion of a supply. Each
 * call builds its address with `apiPath` from the cafe's id and keeps nothing between calls. Most
 * answers are passed on nearly as they come; only the journal is asked for with wider limits and
 * then cut back here.
 */
import dayjs from 'dayjs'
import { apiPath } from '@/core/http/apiPath'
import { serverDay, utcToLocal } from '@/core/format/utc'
import { http } from '@/core/http/http'
import { gone } from '@/core/once'
import { asMeant } from '@/core/records'
import type { NamedEntry } from '@/domain/stock/service'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import type { JournalEntry, lineBody, MovementDetail, SupplyDetail } from './records'

/**
 * Taken from what `lineBody` returns, so the lines of a `SupplyChange` follow that function when
 * its result changes.
 */
type LineBody = ReturnType<typeof lineBody>

export interface MoneyAccount {
  id: number
  accountName: string
  legalEntityId: number
}

export interface GoodsAnswer {
  stockFolder?: Partial<StockFolder>[]
  stockPosition?: Partial<StockPosition>[]
  balance?: MoneyAccount[]
  getSuppliers?: { id: number; name_alias: string }[]
  productionArea?: (NamedEntry & { deletedAt?: string | null })[]
  legalEntity?: (NamedEntry & { inn: string })[]
}

interface SupplyChange {
  supplyId: number
  data: LineBody[]
  balanceId: number
  comment: string
}

export const get = (cafeId: number) =>
  http.get<GoodsAnswer>(apiPath`/api/cafe/${cafeId}/stock/receipt`)

/**
 * The journal of whole days, "YYYY-MM-DD", by the cafe's clocks. For a server each may begin and end
 * elsewhere, and the last one be over as it begins: it is asked for more.
 */
export const getList = async (cafeId: number, from: string, to: string) => {
  const path = apiPath`/api/cafe/${cafeId}/stock/receipt`
  // For the 5th to the 5th it asks from the 4th to the 7th; the surplus is cut off below.
  const body = {
    dateFrom: dayjs.utc(from).subtract(1, 'day').format(serverDay),
    dateTo: dayjs.utc(to).add(2, 'day').format(serverDay),
  }
  const { history } = await http.ask<{ history?: JournalEntry[] }>(path, body)
  // Days in "YYYY-MM-DD" sort as text just as they do in time, so plain string comparison holds,
  // with both limits included. An answer without `history` gives an empty journal.
  return (history ?? []).filter(({ createdAt }) => {
    const day = utcToLocal(createdAt, serverDay)
    return day >= from && day <= to
  })
}

export const getSupplyDetail = async (cafeId: number, supplyId: number) =>
  asMeant(
    await http.get<SupplyDetail>(apiPath`/api/cafe/${cafeId}/stock/supply/detail/${supplyId}`),
    { sum: 0, items: [] },
  )

/**
 * Movements and write-offs share one form of detail and differ only in the path, which the callers
 * build.
 */
const getMovement = async (path: string) =>
  asMeant(await http.get<MovementDetail>(path), { items: [] })

export const getMovingDetail = (cafeId: number, documentId: number) =>
  getMovement(apiPath`/api/cafe/${cafeId}/stock/moving/detail/${documentId}`)

export const updateReceipt = (cafeId: number, change: SupplyChange) =>
  http.change(apiPath`/api/cafe/${cafeId}/stock/supply/update`, change)

export const deleteReceipt = gone((cafeId: number, supplyId: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/stock/supply/delete`, { supplyId }),
)

export const writeoffDetail = (cafeId: number, documentId: number) =>
  getMovement(apiPath`/api/cafe/${cafeId}/stock/writeoff/detail/${documentId}`)
