import { sameValue } from '@/core/values'
import { useTerminalStore } from '@/domain/terminal/store'

/** The guest who wears the bracelet, wherever on the floor. */
export function wearerOf(nfcUid: string) {
  return useTerminalStore().customers.find((customer) => sameValue(customer.nfcUid, nfcUid))
}

/** The cafe's own record of a bracelet. */
export function braceletOf(nfcUid: string) {
  return useTerminalStore().nfc.find((bracelet) => sameValue(bracelet.nfcUid, nfcUid))
}
