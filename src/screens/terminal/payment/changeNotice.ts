import { notify } from '@/core/device/notify'
import { useDeviceStore } from '@/core/device/store'
import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { changeOf } from '@/domain/payment/precheckCalculator'
import type { Id } from '@/domain/terminal/records'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'

/** Long enough to count it out. */
const untilCounted = 10 * 60_000
let shown: { receiptId: Id; change: string; text: string } | undefined

function show(receiptId: Id, change: string, about: string): void {
  shown = { receiptId, change, text: `${change} · ${about}` }
  notify.success(shown.text, untilCounted)
}

/** The payment has left the screen, but the drawer opens only now: the change stays in sight. */
export function showChange(receipt: PrecheckReceipt): void {
  const { t } = useMessages(terminalMessages)
  const { receiptId } = receipt
  const change = changeOf(receipt)
  if (change) show(receiptId, `${t('oddMoney')} ${money(change)}`, `${t('receipt')} #${receiptId}`)
}

/** With the next payment it is somebody else's turn. */
export function forgetChange(): void {
  if (shown) notify.takeBack(shown.text)
  shown = undefined
}

/** The fiscal receipt is out. A notice of its own would hide the change while it is counted. */
export function tellPrinted(receiptId: Id): void {
  const news = useMessages(terminalMessages).t('sentToFiscalPrint')
  const isCounted = !useDeviceStore().notifications.some(({ text }) => text === shown?.text)
  if (!shown || isCounted || !sameValue(shown.receiptId, receiptId)) return notify.success(news)
  notify.takeBack(shown.text)
  show(receiptId, shown.change, news)
}
