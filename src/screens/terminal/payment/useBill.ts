import { nextTick, shallowRef, type Ref } from 'vue'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { useCafeStore } from '@/domain/cafe/store'
import type { EntityPrinter } from '@/domain/printing/entityPrinter'
import { fiscalRegister, isDrivenHere } from '@/domain/printing/fiscalRegister'
import { printService } from '@/domain/printing/printService'
import { soon } from '@/domain/printing/soon'
import { makePrecheckBill, type PrecheckBill } from '@/domain/payment/precheckBill'
import { useTerminalStore } from '@/domain/terminal/store'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { useBusy } from '@/ui/form/useBusy'
import type { EntityDevices } from './entityDevices'
import { paymentMessages } from './messages'

/** A print service that was busy with a receipt when it was asked first passes for a dead one. */
async function isBack({ platform, ipAddress, port, kkmPrecheckId }: EntityPrinter) {
  if (platform !== 'web' || !kkmPrecheckId) return false
  return soon(printService(ipAddress, port).checkConnection(kkmPrecheckId)).then(
    ({ status }) => status,
    () => false,
  )
}

/**
 * The bill that guests see before they pay. Where its legal entity has no printer for bills, it is
 * drawn and printed like a page.
 */
export function useBill(
  devices: Readonly<Ref<EntityDevices | null>>,
  printDrawnBill: () => Promise<void>,
) {
  const terminal = useTerminalStore()
  const cafe = useCafeStore()
  const { t } = useMessages(paymentMessages, terminalMessages)
  const { isBusy: isPrinting, guarded } = useBusy()
  const bill = shallowRef<PrecheckBill | null>(null)

  const printPrecheck = guarded(async () => {
    const receipt = terminal.activePrecheckReceipt
    const entity = devices.value
    if (!receipt || !entity) return
    bill.value = makePrecheckBill(receipt, cafe.billPreview)
    await entity.checked
    if (entity.printer) entity.isBillPrinterConnected ||= await isBack(entity.printer)
    if (!entity.printer || !entity.isBillPrinterConnected) {
      await nextTick()
      return printDrawnBill()
    }
    if (!isDrivenHere(entity.printer)) return notify.danger(t('printerElsewhere'))
    try {
      await fiscalRegister(entity.printer).precheckDocument(bill.value)
      notify.success(t('sentToPrint'))
    } catch {
      // The notice is on screen.
    }
  })

  return { bill, isPrinting, printPrecheck }
}
