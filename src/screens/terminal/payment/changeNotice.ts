import { useTimeoutFn } from '@vueuse/core'
import { notify } from '@/core/device/notify'
import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { changeOf } from '@/domain/payment/precheckCalculator'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'

let shown = ''
/** By then it has been counted out. Left standing, it would keep the till from taking a new release. */
const counted = useTimeoutFn(() => forgetChange(), 10 * 60_000, { immediate: false })

/** The payment has left the screen, but the drawer opens only now: the change stays in sight. */
export function showChange(receipt: PrecheckReceipt): void {
  const { t } = useMessages(terminalMessages)
  const change = changeOf(receipt)
  if (!change) return
  shown = `${t('oddMoney')} ${money(change)} · ${t('receipt')} #${receipt.receiptId}`
  notify.success(shown, Infinity)
  counted.start()
}

/** With the next payment it is somebody else's turn. */
export const forgetChange = () => notify.takeBack(shown)
