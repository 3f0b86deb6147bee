import { useRoute, useRouter } from 'vue-router'
import { bus } from '@/core/bus'
import { notify } from '@/core/device/notify'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { isFormHeld } from '@/core/router/leaving'
import { sameValue } from '@/core/values'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { goToCustomer } from '../shared/goTo'
import { terminalMessages } from '../shared/messages/terminalMessages'
import { bookingsMessages } from './bookings/messages'
import { floorClientsMessages } from './clients/messages'
import { wearerOf } from './reception/bracelets'
import { whereabouts } from './reception/guestRows'

/** These screens know themselves what a bracelet means to them. */
const handlingScreens = ['cafe-terminal-tile', 'cafe-terminal-customer', 'cafe-terminal-reception']
const payingScreens = ['cafe-terminal-precheck-tile', 'cafe-terminal-precheck-customer']

/** What a read bracelet does: it leads to the guest who wears it, then the open screen learns of it. */
export function useBraceletRoutes() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { t } = useMessages(bookingsMessages, floorClientsMessages, terminalMessages)

  /** Whether the read has been dealt with. */
  function goToWearer(uid: string): boolean {
    const wearer = wearerOf(uid)
    if (!wearer) {
      notify.danger(t('nfcNotInClientCard'))
      return true
    }
    const page = goToCustomer(wearer)
    if (page) void router.push(page)
    return Boolean(page)
  }

  function follow(uid: string) {
    const wearer = wearerOf(uid)
    const name = wearer && whereabouts(wearer)
    if (isFormHeld()) return notify.info(name ? t('finishForm', { name }) : t('finishClient'))
    // The next press is meant for whoever is paying.
    if (name && payingScreens.includes(String(route.name))) {
      return notify.info(t('finishPayment', { name }))
    }
    if (handlingScreens.includes(String(route.name)) || goToWearer(uid)) {
      bus.emit('NFC_CARD_INSERTED', { uid })
    }
  }

  // Bracelets change hands at other terminals: the answer may name another wearer, or the first one.
  const check = latest(
    (_uid: string, known: TerminalCustomer | undefined) =>
      (known ? terminal.followReceipts() : terminal.getStateReceipts()).catch(() => {}),
    (_, uid, known) => {
      if (!known || wearerOf(uid)?.uid !== known.uid) follow(uid)
    },
  )

  return ({ uid }: { uid: string }) => {
    const isOfCafe = terminal.nfc.some(
      (bracelet) => sameValue(bracelet.nfcUid, uid) && sameValue(bracelet.cafeId, terminal.cafeId),
    )
    if (!isOfCafe) return
    const known = wearerOf(uid)
    if (known) follow(uid)
    void check(uid, known)
  }
}
