import { shallowReactive } from 'vue'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { hasFiscalRegister, type EntityPrinter } from '@/domain/printing/entityPrinter'
import { fiscalRegister } from '@/domain/printing/fiscalRegister'
import { printService } from '@/domain/printing/printService'
import { soon } from '@/domain/printing/soon'
import type { PrecheckReceipt } from '@/domain/payment/precheck'
import { terminalMessages, type TerminalText } from '@/screens/shared/messages/terminalMessages'

/** The devices of the receipt's legal entity, as they are set up now. */
export function printerOf({ legalEntityId }: PrecheckReceipt): EntityPrinter | null {
  const { entityPrinters } = useCafeStore()
  return entityPrinters.find((one) => sameValue(one.legalEntityId, legalEntityId)) ?? null
}

/** Whether register and bill printer of a legal entity answer. */
export interface EntityDevices {
  printer: EntityPrinter | null
  isRegisterConnected: boolean
  /** Why a payment may stay without its fiscal receipt, once that is known. */
  registerFault?: 'registerMissing' | 'registerSilent'
  isBillPrinterConnected: boolean
  /** Ends when both have answered, or haven't. */
  checked: Promise<unknown>
}

/**
 * Finds the devices and asks whether they are there. Every receipt gets a record of its own, so
 * that a late answer never speaks for the register of another entity.
 */
export function connectDevices(receipt: PrecheckReceipt): EntityDevices {
  const { t } = useMessages(terminalMessages)
  const printer = printerOf(receipt)
  const devices = shallowReactive<EntityDevices>({
    printer,
    isRegisterConnected: false,
    isBillPrinterConnected: false,
    checked: Promise.resolve(),
  })
  const needsRegister = receipt.fiscalPolicy !== 'OFF'
  if (needsRegister && !(printer && hasFiscalRegister(printer))) {
    devices.registerFault = 'registerMissing'
  }
  if (!printer) {
    notify.danger(t('noKKMSettings'))
    return devices
  }

  async function isConnected(device: EntityPrinter, isFiscal: boolean, failureKey: TerminalText) {
    try {
      if ((await fiscalRegister(device).checkConnection(isFiscal)).status) return true
    } catch {
      // Out of reach or switched off is one to the cashier.
    }
    notify.danger(t(failureKey))
    return false
  }

  async function checkRegister(device: EntityPrinter) {
    if (!needsRegister || !hasFiscalRegister(device)) return
    devices.isRegisterConnected = await isConnected(device, true, 'kkmConnectionError')
    if (!devices.isRegisterConnected) devices.registerFault = 'registerSilent'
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

/** Whether a silent register answers again. That it doesn't was said once. */
export async function lookForRegister(devices: EntityDevices): Promise<void> {
  const { printer, registerFault } = devices
  if (registerFault !== 'registerSilent' || printer?.platform !== 'web') return
  const { ipAddress, port, kkmFiscalId } = printer
  const isThere = await soon(printService(ipAddress, port).checkConnection(kkmFiscalId)).then(
    ({ status }) => status,
    () => false,
  )
  if (isThere) Object.assign(devices, { isRegisterConnected: true, registerFault: undefined })
}
