import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { DepositAccount } from './records'

/** One person's card that went into another one; day and time are one UTC time. */
export interface ClientMerge {
  date: string
  time: string
  employee: string
  card1: string
  card2: string
}

export interface ClientsAnswer {
  loyalty?: { id: number; title: string }[]
  /** Advertising campaigns. */
  cohort?: { id: number; name: string }[]
  merge?: ClientMerge[]
}

export const get = (cafeId: number) => http.get<ClientsAnswer>(apiPath`/api/cafe/${cafeId}/client`)

export const getFinanceList = (cafeId: number) =>
  http.get<DepositAccount[]>(apiPath`/api/cafe/${cafeId}/client/deposit/finance/list`, {
    params: { showNotifyError: false },
  })

/** The card of the guests' app takes over what hangs on the cafe's own one, which goes for good. */
export const mergeCrmToMobile = (
  cafeId: number,
  cards: { crmClientId: number; mobileClientId: number },
) => http.post(apiPath`/api/cafe/${cafeId}/client/merge/crm-to-mobile`, cards)

export const xls = (cafeId: number) =>
  http.send<Blob>({
    method: 'GET',
    path: apiPath`/api/cafe/${cafeId}/client/download/xlsx`,
    responseType: 'blob',
    timeout: 60_000,
  })
