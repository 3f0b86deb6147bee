import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import type { Booking } from '@/domain/terminal/bookings'
import { makeClient, type Client, type ClientCoupon, type ClientDeposit } from './records'

export type DepositOperation = 'replenishment' | 'withdraw'

export interface DepositChange {
  clientId: number
  financeId: number | string
  operation: DepositOperation
  depositAmount: number
}

/** Where clients are looked at: each place has addresses and rights of its own. */
export type ClientPlace = 'office' | 'terminal'

const rights = {
  office: {
    edit: ['marketing_clients_update_delete'],
    bonus: ['marketing_clients_bonus_update'],
    coupons: [],
    receipts: [],
    replenish: ['marketing_clients_deposit_replenishment'],
    withdraw: ['marketing_clients_deposit_withdraw'],
  },
  terminal: {
    edit: ['terminal_tab_clients_update_delete'],
    bonus: ['terminal_tab_clients_bonus_update'],
    coupons: ['terminal_operation_coupons_view'],
    receipts: ['terminal_tab_clients_view'],
    replenish: ['terminal_tab_clients_deposit_update'],
    withdraw: ['terminal_tab_clients_deposit_update'],
  },
} as const

export type ClientRight = keyof (typeof rights)['office']

/** The calls that the client's form and card make, and the rights they ask for. */
export function clientSource(place: ClientPlace, cafeId: number) {
  const base =
    place === 'office'
      ? apiPath`/api/cafe/${cafeId}/client`
      : apiPath`/api/cafe/${cafeId}/terminal/customer/client`
  const save = async (way: 'add' | 'update', client: Client) => {
    // 8 000 … and 7 000 … are one number, but the server would make two clients of them.
    const phone = client.phone && client.phone.replace(/^8(?=\d{10}$)/, '7')
    const { insertData } = await http.post<{ insertData: Partial<Client> }>(`${base}/${way}`, {
      ...client,
      phone,
    })
    return makeClient(insertData)
  }
  return {
    place,
    cafeId,
    rightsFor: (right: ClientRight): readonly string[] => rights[place][right],
    getClientDetails: async (clientId: number) => {
      const { client } = await http.get<{ client: Partial<Client> }>(base + apiPath`/${clientId}`)
      return makeClient(client)
    },
    create: (client: Client) => save('add', client),
    // The terminal's server takes new and changed clients at one address.
    update: (client: Client) => save(place === 'office' ? 'update' : 'add', client),
    removeClient: (id: number) => http.post(`${base}/delete`, { id }),
    clientCoupons: (clientId: number) =>
      http.get<ClientCoupon[]>(base + apiPath`/${clientId}/coupon`),
    clientBooking: (clientId: number) => http.get<Booking[]>(base + apiPath`/${clientId}/booking`),
    listPath: `${base}/list`,
    receiptsPath: (clientId: number) => base + apiPath`/${clientId}/receipt`,
    /** Gives the client's new balances. */
    setDeposit: async (change: DepositChange): Promise<ClientDeposit[]> => {
      const [client] = await http.post<Partial<Client>[]>(`${base}/deposit`, change)
      return client?.deposit ?? []
    },
  }
}

export type ClientSource = ReturnType<typeof clientSource>

/** The advertising campaigns that may have brought a client, as the terminal offers them. */
export const getCohorts = (cafeId: number) =>
  http.get<{ id: number; name: string }[]>(
    apiPath`/api/cafe/${cafeId}/terminal/customer/client/cohort`,
  )
