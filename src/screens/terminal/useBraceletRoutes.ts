import { useRoute, useRouter } from 'vue-router'
import { bus } from '@/core/bus'
import { notify } from '@/core/device/notify'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { useTerminalStore } from '@/domain/terminal/store'
import { goToCustomer } from '../shared/goTo'
import { terminalMessages } from '../shared/messages/terminalMessages'

/** These screens know themselves what a bracelet means to them. */
const handlingScreens = ['cafe-terminal-tile', 'cafe-terminal-customer', 'cafe-terminal-reception']

/** What a read bracelet does: it leads to the guest who wears it, then the open screen learns of it. */
export function useBraceletRoutes() {
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const { t } = useMessages(terminalMessages)

  /** Whether the read has been dealt with. */
  function goToWearer(uid: string): boolean {
    const wearer = terminal.customers.find((customer) => sameValue(customer.nfcUid, uid))
    if (!wearer) {
      notify.danger(t('nfcNotInClientCard'))
      return true
    }
    const page = goToCustomer(wearer)
    if (page) void router.push(page)
    return Boolean(page)
  }

  // Bracelets change hands at other terminals: the last answer may name somebody who has left.
  const follow = latest(
    (_uid: string) => terminal.getStateReceipts().catch(() => {}),
    (_, uid) => {
      if (handlingScreens.includes(String(route.name)) || goToWearer(uid)) {
        bus.emit('NFC_CARD_INSERTED', { uid })
      }
    },
  )

  return ({ uid }: { uid: string }) => {
    const isOfCafe = terminal.nfc.some(
      (bracelet) => sameValue(bracelet.nfcUid, uid) && sameValue(bracelet.cafeId, terminal.cafeId),
    )
    if (isOfCafe) void follow(uid)
  }
}
