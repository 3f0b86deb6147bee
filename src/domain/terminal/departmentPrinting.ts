import { fullName } from '@/core/session/records'
import { isRefusal } from '@/core/http/exchange'
import { useUserStore } from '@/core/session/user'
import { printService } from '@/domain/printing/printService'
import type { SaleLine } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { cancelTickets, orderTickets, printedSales, type Ticket } from '@/domain/terminal/tickets'
import { sendCancellations } from './cancellations'
import { partsOf, saleIdsOf } from './sales'

/**
 * Sales that a department's printer has had, while the server doesn't know it yet: another
 * department's printer was off, or the report failed. They aren't printed there again.
 */
const delivered = new Set<string>()
const mark = (departmentId: number, saleId: number) => `${departmentId}:${saleId}`

/** The tickets of each department, by what its own printer has had. */
function ticketsFor(lines: readonly SaleLine[], make: typeof orderTickets): Ticket[] {
  const { departments } = useTerminalStore()
  const { user } = useUserStore()
  return departments.flatMap(({ id }) =>
    make({
      lines: lines.map((line) => asSeenBy(id, line)),
      // All of them are handed over, since the tickets name the lines' tiles.
      departments: departments.map((one) =>
        one.id === id ? one : { ...one, printer: { ...one.printer, status: 0 } },
      ),
      employee: user ? fullName(user) : '',
    }),
  )
}

function asSeenBy(departmentId: number, line: SaleLine): SaleLine {
  const mergedWithQuantity = line.mergedWithQuantity.map((sale) =>
    delivered.has(mark(departmentId, sale.saleId)) ? { ...sale, isPrinted: 1 as const } : sale,
  )
  return { ...line, mergedWithQuantity }
}

/** What the departments have still to be told of the lines: a ticket for every printer that is on. */
export const dueOrders = (lines: readonly SaleLine[]) => ticketsFor(lines, orderTickets)

/**
 * Prints the open orders among the lines and reports them. What a printer refuses stays open, and
 * the refusal is passed on.
 */
export async function printOrders(isMeant: (line: SaleLine) => boolean): Promise<void> {
  const store = useTerminalStore()
  // Another till may have printed some of it.
  await store.getStateReceipts()
  // Copies: an answer that comes while the printers work renews the lines' identities.
  const lines = store.selling.filter(isMeant).map((line) => ({ ...line }))
  const tickets = dueOrders(lines)
  const outcomes = await Promise.allSettled(tickets.map(printOrder))
  const sales = printedSales(
    lines,
    tickets.filter((_, index) => outcomes[index]!.status === 'rejected'),
  )
  if (sales.length) await store.sellingPrintUpdate(sales)
  const refusal = outcomes.find((outcome) => outcome.status === 'rejected')
  if (refusal) throw refusal.reason
}

async function printOrder({ departmentId, printer, lines, body }: Ticket) {
  await printService(printer.ip, printer.port).printOrder(printer.id!, body)
  for (const { mergedWithQuantity } of lines) {
    for (const { saleId } of mergedWithQuantity) delivered.add(mark(departmentId, saleId))
  }
}

interface Removal {
  /** Finds what goes among the floor's lines. */
  pick: (lines: readonly SaleLine[]) => SaleLine[]
  comment: string
  remove: (lines: SaleLine[]) => Promise<void>
}

/**
 * Removes something from the floor and then takes back in the departments what they have had of
 * it. Nobody waits for their printers.
 */
export async function removeAndCancel({ pick, comment, remove }: Removal): Promise<void> {
  const store = useTerminalStore()
  // Another till may have added to it, or printed it, since the last answer.
  await store.getStateReceipts()
  const lines = pick(store.selling)
  const tickets = ticketsFor(lines, (source) => cancelTickets({ ...source, comment }))
  const cancel = () =>
    sendCancellations(tickets.map(({ printer, body }) => ({ printer, body: { ...body, comment } })))
  try {
    await remove(lines)
    cancel()
  } catch (failure) {
    if (isRefusal(failure)) throw failure
    // The server may have removed them: the cooks learn of it, however long the line is broken.
    const haveGone = store.whenSeen().then(() => {
      const isGone = lines.length > 0 && !partsOf(store.selling, new Set(saleIdsOf(lines))).length
      if (isGone) cancel()
      return isGone
    })
    await store.getStateReceipts()
    if (!(await haveGone)) throw failure
  }
}
