import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { makeOnce } from '@/core/once'
import { plainName, type Client, type DepositAccount } from './records'

/** One person's card that went into another one; day and time are one UTC time. */
export interface ClientMerge {
  date: string
  time: string
  employee: string
  card1: string
  card2: string
}

interface ClientsAnswer {
  loyalty?: { id: number; title: string }[]
  /** Advertising campaigns. */
  cohort?: { id: number; name: string }[]
  merge?: ClientMerge[]
}

export const get = (cafeId: number) => http.get<ClientsAnswer>(apiPath`/api/cafe/${cafeId}/client`)

export const getFinanceList = (cafeId: number) =>
  http.list<DepositAccount>(apiPath`/api/cafe/${cafeId}/client/deposit/finance/list`, undefined, {
    params: { showNotifyError: false },
  })

/**
 * The card of the guests' app takes over what hangs on the cafe's own one, which goes for good. The
 * history names both.
 */
export const mergeCrmToMobile = makeOnce(
  'merged client',
  (cafeId: number, crmClient: Client, mobileClient: Client) =>
    http.post(apiPath`/api/cafe/${cafeId}/client/merge/crm-to-mobile`, {
      crmClientId: crmClient.id,
      mobileClientId: mobileClient.id,
    }),
  {
    rows: async (cafeId: number) => (await get(cafeId)).merge ?? [],
    mark: ({ date, time, card1, card2 }) => [date, time, card1, card2].join(),
    isLike: ({ card1, card2 }, _, crmClient, mobileClient) =>
      card1 === plainName(crmClient) && card2 === plainName(mobileClient),
    called: (_, crmClient, mobileClient) => `${plainName(crmClient)} → ${plainName(mobileClient)}`,
  },
)

export const xls = (cafeId: number) => http.file(apiPath`/api/cafe/${cafeId}/client/download/xlsx`)
