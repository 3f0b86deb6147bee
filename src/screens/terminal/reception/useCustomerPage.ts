import { computed, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { useBus } from '@/core/bus'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { isFormHeld, useIsHere } from '@/core/router/leaving'
import { usePermissions } from '@/core/session/permissions'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { isOverlaid } from '@/ui/portal/useOverlay'
import type { PickedPosition } from '../tiles/PriceItem.vue'
import { useOtherTills } from '../tiles/useOtherTills'
import { wearerOf } from './bracelets'
import { whereabouts } from './guestRows'

/** What is done on the page of one guest: selling to him, and giving him a bracelet. */
export function useCustomerPage(attachBracelet: (nfcUid: string) => Promise<unknown>) {
  const { t } = useMessages(terminalMessages)
  const { can } = usePermissions()
  const terminal = useTerminalStore()
  const route = useRoute()
  const router = useRouter()
  const isHere = useIsHere()

  // What was selected on another screen would be billed to this guest.
  terminal.clearSelection()
  const customer = terminal.customers.find(({ uid }) => uid === route.params.customerUid)
  terminal.setCustomerDetail(customer ?? null)

  const receipts = computed(() =>
    terminal.receipts.filter(({ customerUid }) => customer && customerUid.includes(customer.uid)),
  )
  const isOnFloor = () => terminal.customers.some(({ uid }) => uid === customer?.uid)
  // Nothing can be sold to a guest in payment, wherever it has begun: there he is served.
  watch(
    receipts,
    (now) => {
      if (!now.some(({ readyToPay }) => readyToPay)) return
      // Nobody is fetched back, nor torn out of what he is typing or asked: the next answer leads on.
      if (!isHere() || isFormHeld() || isOverlaid()) return
      const name = 'cafe-terminal-precheck-customer'
      void router.replace({ name, params: { customerUid: customer!.uid } })
    },
    { immediate: true },
  )
  // Also at once: a step back leads to a guest who has paid. One without a receipt may stay.
  watch(
    [() => receipts.value.length, isOnFloor],
    ([count, isHere], [countBefore]) => {
      if (!isHere || (countBefore && !count)) {
        void router.replace({ name: 'cafe-terminal-reception' })
      }
    },
    { immediate: true },
  )

  // Other terminals serve him as well; what is here already shows until the answer comes.
  terminal.getStateReceipts().catch(() => {})
  useOtherTills()

  /** On the selected receipt or his first; the server opens one for a guest who has none. */
  function addPosition({ item, amountInPercent }: PickedPosition) {
    const selected = receipts.value.find(({ id }) => id === terminal.selectedReceiptCardId)
    return terminal.addPosition({
      receiptId: (selected ?? receipts.value[0])?.id,
      customerUid: customer?.uid,
      menuId: item.id,
      quantity: 1,
      quantityInPercent: amountInPercent || 100,
    })
  }

  useBus('NFC_CARD_INSERTED', ({ uid }) => {
    const wearer = wearerOf(uid)
    // What he orders goes onto his own bill, and not onto this one.
    if (wearer && wearer.uid !== customer?.uid) return notify.info(whereabouts(wearer))
    if (!customer || !can('terminal_operation_customer_identification_nfc')) return
    if (wearer) notify.danger(t('nfcAlreadyAttached'))
    // The request layer has shown a refusal.
    else attachBracelet(uid).catch(() => {})
  })

  return { customer, addPosition }
}
