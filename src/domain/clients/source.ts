import { apiPath } from '@/core/http/apiPath'
import { HttpFailure } from '@/core/http/exchange'
import { http, telling } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { Booking } from '@/domain/terminal/bookings/bookings'
import { bookDeposit, type DepositChange } from './deposits'
import { clientTexts } from './messages'
import { makeClient, plainName, storedPhone, type Client, type ClientCoupon } from './records'

/** Where clients are looked at: each place has addresses and rights of its own. */
type ClientPlace = 'office' | 'terminal'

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

type ClientRight = keyof (typeof rights)['office']

type SavedClient = { insertData: Partial<Client> }

/** What the server stores as it was sent. Bonuses aren't: a program may welcome him with some. */
const typed = [
  'firstName',
  'lastName',
  'middleName',
  'phone',
  'email',
  'dob',
  'sex',
  'comment',
  'cardNumber',
  'loyaltyId',
  'conversionId',
  'smsAllow',
] as const

/** Without a phone the server takes a client as often as he is sent. */
const createClient = makeOnce(
  'client',
  async (base: string, client: Client) => {
    const { insertData } = await http.post<SavedClient>(`${base}/add`, client)
    return makeClient(insertData)
  },
  {
    rows: (base: string, client: Client) =>
      http.list<Partial<Client>>(`${base}/list`, {
        skip: 0,
        limit: 50,
        query: client.phone || plainName(client),
        type: [client.phone ? 'phone' : 'fio'],
        // Whoever is new has been nobody's guest yet.
        fromAllCafes: true,
        extend: [],
      }),
    isLike: (row, _, client) => typed.every((field) => holds(row[field], client[field])),
    called: (_, client) => plainName(client),
    answer: (row) => makeClient(row),
  },
)

/** The calls that the client's form and card make, and the rights they ask for. */
export function clientSource(place: ClientPlace, cafeId: number) {
  const base =
    place === 'office'
      ? apiPath`/api/cafe/${cafeId}/client`
      : apiPath`/api/cafe/${cafeId}/terminal/customer/client`
  const getClientDetails = async (clientId: number) => {
    const path = base + apiPath`/${clientId}`
    // Somebody new may be null there, and so may whoever has gone: read as new, he would be saved as one.
    const { client } = await http.get<{ client?: Partial<Client> | null }>(path)
    if (client || !clientId) return makeClient(client ?? undefined)
    return telling(Promise.reject(new HttpFailure(useMessages(clientTexts).t('notFound'), 404)))
  }
  return {
    place,
    cafeId,
    rightsFor: (right: ClientRight): readonly string[] => rights[place][right],
    getClientDetails,
    create: (client: Client) => createClient(base, { ...client, phone: storedPhone(client.phone) }),
    /**
     * He goes out whole: bonuses, deposits and visits that are missing would count as none. So read him
     * right before.
     */
    async update(client: Client) {
      // The terminal's server takes new and changed clients at one address.
      const way = place === 'office' ? 'update' : 'add'
      const { insertData } = await http.change<SavedClient>(`${base}/${way}`, client)
      return makeClient(insertData)
    },
    removeClient: gone((id: number) => http.post(`${base}/delete`, { id })),
    clientCoupons: (clientId: number) =>
      http.list<ClientCoupon>(base + apiPath`/${clientId}/coupon`),
    clientBooking: (clientId: number) => http.list<Booking>(base + apiPath`/${clientId}/booking`),
    listPath: `${base}/list`,
    receiptsPath: (clientId: number) => base + apiPath`/${clientId}/receipt`,
    /**
     * Moves money once. Resolves with the new balances, as far as an answer has told them; `dialog`
     * names the one it was asked for in, since the same sum may come again on purpose.
     */
    setDeposit: (change: DepositChange, dialog: string) =>
      bookDeposit(base, cafeId, change, dialog),
  }
}

export type ClientSource = ReturnType<typeof clientSource>

/** The advertising campaigns that may have brought a client, as the terminal offers them. */
export const getCohorts = (cafeId: number) =>
  http.list<{ id: number; name: string }>(
    apiPath`/api/cafe/${cafeId}/terminal/customer/client/cohort`,
  )
