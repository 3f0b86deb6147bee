import { refDebounced } from '@vueuse/core'
import { computed } from 'vue'
import { useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { money, sumOf } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { isFormHeld, useIsHere } from '@/core/router/leaving'
import { usePermissions } from '@/core/session/permissions'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import { floorClientsMessages } from '../clients/messages'
import { floorMessages } from './messages'
import type { PanelPayment, PanelScope } from './panel'
import { receiptName } from './receiptName'
import type { usePanelScope } from './usePanelScope'

type Listed = Pick<
  ReturnType<typeof usePanelScope>,
  'customers' | 'receipts' | 'toPay' | 'emptyReceipt'
>

/** Puts what is selected, else all that the panel is about, into payment and goes there. */
export function useWayToPayment(scope: Readonly<PanelScope>, listed: Listed) {
  const { customers, receipts, toPay, emptyReceipt } = listed
  const store = useTerminalStore()
  const router = useRouter()
  const { t } = useMessages(floorMessages, floorClientsMessages)
  const { can } = usePermissions()
  const { isBusy, guarded } = useBusy()
  /** What was sold on a broken line is looked for first, which may take half a minute. */
  const isSlow = refDebounced(isBusy, 2000)
  const isHere = useIsHere()

  const precheck = guarded(async () => {
    // Who stays with it would stand before guests that are in payment already.
    if (isFormHeld()) return void notify.info(t('finishClient'))
    const { tileId, customerUid } = scope
    // Of several whom a hand has chosen none is meant to pay for the others.
    const payer = store.selectedCustomers.length > 1 ? undefined : store.payingCustomers[0]
    await store.precheck({ tileId, customerUid })
    // Who has gone somewhere else meanwhile isn't fetched back.
    if (!isHere()) return
    const name = tileId ? 'cafe-terminal-precheck-tile' : 'cafe-terminal-precheck-customer'
    // Another till may have charged his neighbours meanwhile: his bill comes first.
    await router.replace({ name, query: { customerUid: payer } })
  })

  const isPart = () =>
    store.payingCustomers.length > 0 ||
    store.selectedReceiptCard !== null ||
    store.selectedSelling.length > 0
  const obstacle = () => {
    if (isBusy.value && isSlow.value) return t('waitsForServer')
    if (emptyReceipt.value) return t('receiptIsEmpty', { receipt: receiptName(emptyReceipt.value) })
    return toPay.value.length ? '' : t('nothingToPay')
  }
  const payment = computed<PanelPayment | undefined>(() => {
    const isEmpty = !customers.value.length && !receipts.value.length
    if (isEmpty || !can('terminal_operation_receipt_pay')) return undefined
    const sum = money(sumOf(toPay.value, (line) => line.amount))
    return { sum, part: isPart() ? sum : '', obstacle: obstacle(), isBusy: isBusy.value }
  })

  return { payment, precheck }
}
