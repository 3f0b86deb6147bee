import type { DepartmentPrinter } from '@/domain/departments/departments'
import { printService, type CancelTicket } from '@/domain/printing/printService'

export interface Cancellation {
  printer: DepartmentPrinter
  body: CancelTicket
}

const storageKey = 'cancellations'
const retryAfter = 10_000
const waiting = new Set<Cancellation>()

/**
 * Prints tickets that take orders back. A cook who isn't told goes on cooking, so a printer that
 * is off gets them when it is back, also when the page has been loaded anew meanwhile.
 */
export function sendCancellations(cancellations: readonly Cancellation[]): void {
  for (const cancellation of cancellations) void deliver(cancellation)
}

/** Goes on with what waited when the page was left; each window has its own. */
export function resumeCancellations(): void {
  if (waiting.size) return
  sendCancellations(JSON.parse(sessionStorage.getItem(storageKey) ?? '[]'))
}

async function deliver(cancellation: Cancellation): Promise<void> {
  const { printer, body } = cancellation
  const service = printService(printer.ip, printer.port)
  const isBack = () => service.checkConnection(printer.id!).then(({ status }) => status)
  keep(() => waiting.add(cancellation))
  for (;;) {
    try {
      await service.printCancellation(printer.id!, body)
      return keep(() => waiting.delete(cancellation))
    } catch {
      // The notice is on screen.
    }
    do await new Promise((resolve) => setTimeout(resolve, retryAfter))
    while (!(await isBack().catch(() => false)))
  }
}

function keep(change: () => void): void {
  change()
  sessionStorage.setItem(storageKey, JSON.stringify([...waiting]))
}
