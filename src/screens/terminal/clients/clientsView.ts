import { reactive } from 'vue'
import type { TerminalCustomer } from '@/domain/terminal/records'

export type ClientsView = 'LIST' | 'DETAIL' | 'GUEST'

/** What the clients' tab shows; the screen around it owns that, and may open somebody itself. */
interface ShownClients {
  view: ClientsView
  /** 0: a new client. */
  clientId: number | null
  customerUid: string | null
  search: string
}

export const shownClients = (begin: Partial<ShownClients> = {}): ShownClients =>
  reactive({ view: 'LIST', clientId: null, customerUid: null, search: '', ...begin })

/** Opens a guest: as the client he is, else for his bracelet, else to find out who he is. */
export function showGuest(
  shown: ShownClients,
  { uid, clientId, nfcUid }: Pick<TerminalCustomer, 'uid' | 'clientId' | 'nfcUid'>,
) {
  shown.clientId = clientId
  shown.customerUid = uid
  if (clientId) shown.view = 'DETAIL'
  else shown.view = nfcUid ? 'GUEST' : 'LIST'
}
