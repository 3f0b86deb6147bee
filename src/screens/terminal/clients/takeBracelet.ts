import { useCafeStore } from '@/domain/cafe/store'
import { endPass } from '@/domain/nfc/pass'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { braceletOf } from '../reception/bracelets'

/** Takes a guest's bracelet off, and with it his way through the turnstiles. */
export async function takeBracelet({ uid, nfcUid }: TerminalCustomer): Promise<void> {
  // The answer's picture no longer tells which one it was.
  const bracelet = braceletOf(nfcUid)
  await useTerminalStore().customerUnsetNfc(uid)
  await endPass(useCafeStore().cafe.cafeSettingsNfc, bracelet)
}
