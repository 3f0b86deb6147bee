import { loading, notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { HttpFailure } from '@/core/http/exchange'
import type { EntityPrinter, FiscalBrand } from './entityPrinter'
import { printService, type FiscalOperation } from './printService'
import { soon } from './soon'

/** How the phone's plugin is told which device to drive. */
interface PluginPrinter {
  brand: FiscalBrand
  cashierInn: string
  cashierName: string
  ipAddress: string
  port: string
}

/** The phone shell's plugin for fiscal registers, under `window.fiscalPlugin`. */
interface FiscalPlugin {
  deviceInfo(printer: PluginPrinter): Promise<unknown>
  openShift(printer: PluginPrinter): Promise<unknown>
  closeShift(printer: PluginPrinter): Promise<unknown>
  isShiftOpened(printer: PluginPrinter): Promise<boolean>
  isShiftExpired(printer: PluginPrinter): Promise<boolean>
  precheckDocument(printer: PluginPrinter, bill: object): Promise<unknown>
  fiscalDocument(printer: PluginPrinter, document: FiscalOperation): Promise<unknown>
  depositDocument(printer: PluginPrinter, document: object): Promise<unknown>
}

interface RegisterShift {
  shiftOpened: boolean
  shiftExpired?: boolean
}

/**
 * The one way to a legal entity's fiscal register and pre-check printer. Its printer setting, not
 * the device in use, says whether the phone's plugin or the venue's print service drives them.
 */
export function fiscalRegister(printer: EntityPrinter) {
  const road = roadTo(printer)
  return {
    /** `isFiscal` false asks the pre-check printer. */
    checkConnection: (isFiscal = true) => watched(() => soon(road.checkConnection(isFiscal))),
    openShift: () => watched(road.openShift),
    closeShift: () => watched(road.closeShift),
    /** Quietly where nobody has asked about the register itself. */
    shiftStatus: (isQuiet = false) =>
      isQuiet ? road.shiftStatus() : watched(road.shiftStatus, false),
    precheckDocument: (bill: object) => watched(() => road.precheckDocument(bill)),
    depositDocument: (document: object) => watched(() => road.depositDocument(document)),
  }
}

/** How the printing of a fiscal receipt has ended. */
export type FiscalOutcome =
  | { result: 'printed' }
  /** The register is off or out of reach: nothing was sent to it. */
  | { result: 'unreachable' }
  | { result: 'refused'; reason: string }
  /** No answer: the receipt may have come out all the same. */
  | { result: 'unknown' }

/**
 * Prints a fiscal receipt, however long the register takes: nobody waits for it. It is asked first
 * whether it is there, since a receipt sent to one that isn't may or may not come out.
 */
export async function printFiscalReceipt(
  printer: EntityPrinter,
  document: FiscalOperation,
): Promise<FiscalOutcome> {
  try {
    const road = roadTo(printer)
    const { status } = await soon(road.checkConnection(true), 30_000)
    if (!status) return { result: 'unreachable' }
    return await soon(road.fiscalDocument(document), 60_000).then(
      () => ({ result: 'printed' }),
      (failure: Error) =>
        failure instanceof HttpFailure && !failure.status
          ? { result: 'unknown' }
          : { result: 'refused', reason: failure.message },
    )
  } catch {
    return { result: 'unreachable' }
  }
}

const roadTo = (printer: EntityPrinter) =>
  printer.platform === 'web' ? serviceRoad(printer) : pluginRoad(printer)

const fiscalPlugin = () => (window as { fiscalPlugin?: FiscalPlugin }).fiscalPlugin

/** A printer that is set up for the phone's plugin can't be reached from a browser. */
export const isDrivenHere = ({ platform }: EntityPrinter) =>
  platform === 'web' || fiscalPlugin() !== undefined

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
  const plugin = fiscalPlugin()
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
