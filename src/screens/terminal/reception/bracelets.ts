import { sameValue } from '@/core/values'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'

/** The guest who wears the bracelet, wherever on the floor. */
export function wearerOf(nfcUid: string) {
  return useTerminalStore().customers.find((customer) => sameValue(customer.nfcUid, nfcUid))
}

/** The cafe's own record of a bracelet. */
export function braceletOf(nfcUid: string) {
  return useTerminalStore().nfc.find((bracelet) => sameValue(bracelet.nfcUid, nfcUid))
}

/** Guests without a client share one name: their bracelets tell them apart. */
export function nameWithBracelet({ fio, nfcUid }: Pick<TerminalCustomer, 'fio' | 'nfcUid'>) {
  const bracelet = nfcUid ? braceletOf(nfcUid) : undefined
  return [fio, bracelet && `NFC ${bracelet.number}`].filter(Boolean).join(', ')
}
