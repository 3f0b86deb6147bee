import { shallowReactive } from 'vue'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { hasFiscalRegister, type EntityPrinter } from '@/domain/printing/entityPrinter'
import { fiscalRegister } from '@/domain/printing/fiscalRegister'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { terminalMessages, type TerminalText } from '@/screens/shared/messages/terminalMessages'

/** Register and bill printer of the legal entity that a receipt belongs to. */
export interface EntityDevices {
  printer: EntityPrinter | null
  isRegisterConnected: boolean
  isBillPrinterConnected: boolean
  /** Ends when both have answered, or haven't. */
  checked: Promise<unknown>
}

/**
 * Finds the devices and asks whether they are there. Every receipt gets a record of its own, so
 * that a late answer never speaks for the register of another entity.
 */
export function connectDevices(receipt: PrecheckReceipt | null): EntityDevices {
  const { t } = useMessages(terminalMessages)
  const printer = useCafeStore().entityPrinters.find((one) =>
    sameValue(one.legalEntityId, receipt?.legalEntityId),
  )
  const devices = shallowReactive<EntityDevices>({
    printer: printer ?? null,
    isRegisterConnected: false,
    isBillPrinterConnected: false,
    checked: Promise.resolve(),
  })
  if (!printer) {
    notify.danger(t('noKKMSettings'))
    return devices
  }

  async function isConnected(device: EntityPrinter, isFiscal: boolean, failureKey: TerminalText) {
    try {
      return (await fiscalRegister(device).checkConnection(isFiscal)).status
    } catch {
      notify.danger(t(failureKey))
      return false
    }
  }

  async function checkRegister(device: EntityPrinter) {
    if (receipt?.fiscalPolicy === 'OFF' || !hasFiscalRegister(device)) return
    devices.isRegisterConnected = await isConnected(device, true, 'kkmConnectionError')
  }

  async function checkBillPrinter(device: EntityPrinter) {
    // The phone's plugin finds its printer when it prints.
    if (device.platform !== 'web') devices.isBillPrinterConnected = true
    else if (device.kkmPrecheckId) {
      devices.isBillPrinterConnected = await isConnected(device, false, 'kkmPrinterPrecheckError')
    }
  }

  devices.checked = Promise.all([checkRegister(printer), checkBillPrinter(printer)])
  return devices
}
