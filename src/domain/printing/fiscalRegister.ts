import { loading, notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { useMessages } from '@/core/i18n/messages'
import type { EntityPrinter, FiscalBrand } from './entityPrinter'
import { printService, type FiscalOperation } from './printService'

/** How the phone's plugin is told which device to drive. */
interface PluginPrinter {
  brand: FiscalBrand
  cashierInn: string
  cashierName: string
  ipAddress: string
  port: string
}

/** The phone shell's plugin for fiscal registers, under `window.fiscalPlugin`. */
export interface FiscalPlugin {
  deviceInfo(printer: PluginPrinter): Promise<unknown>
  openShift(printer: PluginPrinter): Promise<unknown>
  closeShift(printer: PluginPrinter): Promise<unknown>
  isShiftOpened(printer: PluginPrinter): Promise<boolean>
  isShiftExpired(printer: PluginPrinter): Promise<boolean>
  precheckDocument(printer: PluginPrinter, bill: object): Promise<unknown>
  fiscalDocument(printer: PluginPrinter, document: FiscalOperation): Promise<unknown>
  depositDocument(printer: PluginPrinter, document: object): Promise<unknown>
}

export interface RegisterShift {
  shiftOpened: boolean
  shiftExpired?: boolean
}

/**
 * The one way to a legal entity's fiscal register and pre-check printer. Its printer setting, not
 * the device in use, says whether the phone's plugin or the venue's print service drives them.
 */
export function fiscalRegister(printer: EntityPrinter) {
  const road = printer.platform === 'web' ? serviceRoad(printer) : pluginRoad(printer)
  return {
    /** `isFiscal` false asks the pre-check printer. */
    checkConnection: (isFiscal = true) => watched(() => soon(road.checkConnection(isFiscal))),
    openShift: () => watched(road.openShift),
    closeShift: () => watched(road.closeShift),
    shiftStatus: () => watched(road.shiftStatus, false),
    precheckDocument: (bill: object) => watched(() => road.precheckDocument(bill)),
    fiscalDocument: (document: FiscalOperation) => watched(() => road.fiscalDocument(document)),
    depositDocument: (document: object) => watched(() => road.depositDocument(document)),
  }
}

/** A payment waits for the answer: a device that is there gives it at once. */
function soon<T>(answer: Promise<T>): Promise<T> {
  const limit = new Promise<never>((_, reject) => {
    const { t } = useMessages()
    setTimeout(() => reject(new ApplicationError(t('timedOut'))), 5000)
  })
  return Promise.race([answer, limit])
}

/** Counts the work for the progress bar and shows a failure, which goes on to the caller. */
async function watched<T>(work: () => Promise<T>, isCounted = true): Promise<T> {
  if (isCounted) loading.start()
  try {
    return await work()
  } catch (failure) {
    notify.danger((failure as Error).message)
    throw failure
  } finally {
    if (isCounted) loading.finish()
  }
}

function serviceRoad(printer: EntityPrinter) {
  const { kkmFiscalId, kkmPrecheckId, cashierName, cashierInn } = printer
  const service = printService(printer.ipAddress, printer.port)
  return {
    checkConnection: (isFiscal: boolean) =>
      service.checkConnection(isFiscal ? kkmFiscalId : kkmPrecheckId),
    openShift: () => service.openShift(kkmFiscalId, cashierName, cashierInn),
    closeShift: () => service.closeShift(kkmFiscalId, cashierName, cashierInn),
    shiftStatus: (): Promise<RegisterShift> => service.shiftStatus(kkmFiscalId),
    precheckDocument: (bill: object) => service.printPrecheck(kkmPrecheckId, bill),
    fiscalDocument: (document: FiscalOperation) => service.fiscalDocument(kkmFiscalId, document),
    depositDocument: (document: object) => service.printDeposit(kkmFiscalId, document),
  }
}

function pluginRoad(printer: EntityPrinter): ReturnType<typeof serviceRoad> {
  const { fiscalPlugin: plugin } = window as { fiscalPlugin?: FiscalPlugin }
  if (!plugin) throw new ApplicationError('kkmConnectionError')
  const { cashierInn, cashierName } = printer
  const fiscal: PluginPrinter = {
    brand: printer.fiscalBrand,
    cashierInn,
    cashierName,
    ipAddress: printer.fiscalIpAddress,
    port: printer.fiscalPort,
  }
  const precheck: PluginPrinter = {
    brand: printer.precheckBrand,
    cashierInn,
    cashierName,
    ipAddress: printer.precheckIpAddress,
    port: printer.precheckPort,
  }
  return {
    checkConnection: (isFiscal) =>
      plugin.deviceInfo(isFiscal ? fiscal : precheck).then(
        () => ({ status: true }),
        () => ({ status: false }),
      ),
    openShift: () => plugin.openShift(fiscal),
    closeShift: () => plugin.closeShift(fiscal),
    async shiftStatus() {
      const shiftOpened = await plugin.isShiftOpened(fiscal)
      return { shiftOpened, shiftExpired: await plugin.isShiftExpired(fiscal) }
    },
    precheckDocument: (bill) => plugin.precheckDocument(precheck, bill),
    fiscalDocument: (document) => plugin.fiscalDocument(fiscal, document),
    depositDocument: (document) => plugin.depositDocument(precheck, document),
  }
}
