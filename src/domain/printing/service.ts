/*
 * Reads and saves a cafe's printing settings on the server; the cafe's id is part of each path, so
 * a save reaches the cafe its caller names.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { BillPreview, DepositPrintSettings } from '@/domain/cafe/records'
import type { EntityPrinter } from './entityPrinter'

/**
 * Rows may lack fields; `makeEntityPrinter` fills them with defaults.
 */
export const getEntitiesPrinters = (cafeId: number) =>
  http.list<Partial<EntityPrinter>>(apiPath`/api/cafe/${cafeId}/settings/kkm`)

export const updateEntityPrinter = (cafeId: number, printer: EntityPrinter) =>
  http.change(apiPath`/api/cafe/${cafeId}/settings/kkm/update`, printer)

export const updatePrintDeposit = (cafeId: number, printer: DepositPrintSettings) =>
  http.change(apiPath`/api/cafe/${cafeId}/settings/deposit/print/update`, printer)

export const checkUpdate = (cafeId: number, bill: BillPreview) =>
  http.change(apiPath`/api/cafe/${cafeId}/profile/bill/update`, bill)
