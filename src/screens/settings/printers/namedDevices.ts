import type { EntityPrinter } from '@/domain/printing/entityPrinter'
import type { PrintDevice } from '@/domain/printing/printService'

/**
 * The chosen printers with the names that the print service gives them. One that isn't in the list,
 * as while the service is off, keeps the name it had.
 */
export function namedDevices(
  printer: EntityPrinter,
  devices: readonly PrintDevice[],
): EntityPrinter {
  if (printer.platform !== 'web') return printer
  const nameOf = (id: number, known: string) =>
    id ? (devices.find((device) => device.id === id)?.name ?? known) : ''
  return {
    ...printer,
    kkmFiscalName: nameOf(printer.kkmFiscalId, printer.kkmFiscalName),
    kkmPrecheckName: nameOf(printer.kkmPrecheckId, printer.kkmPrecheckName),
  }
}
