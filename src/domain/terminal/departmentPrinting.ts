import { useTimeoutFn } from '@vueuse/core'
import { notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { onDevice } from '@/core/onDevice'
import { useMessages } from '@/core/i18n/messages'
import { fullName } from '@/core/session/records'
import { isRefusal } from '@/core/http/exchange'
import { unreported } from '@/core/http/http'
import { useUserStore } from '@/core/session/user'
import { printService } from '@/domain/printing/printService'
import type { SaleLine } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { cancelTickets, orderTickets, printedSales, type Ticket } from '@/domain/terminal/tickets'
import { sendCancellations } from './cancellations'
import { floorMessages } from './messages'
import { partsOf, saleIdsOf } from './sales'

/**
 * Sales that a department's printer has had, while the server doesn't know it yet: another
 * department's printer was off, or the report failed. They aren't printed there again, also when
 * the page has been loaded anew or somebody else serves here.
 */
const delivered = new Set<string>()
const mark = (departmentId: number, saleId: number) => `${departmentId}:${saleId}`
const saleOf = (one: string) => Number(one.split(':')[1])
const openSales = ({ mergedWithQuantity }: SaleLine) =>
  mergedWithQuantity.filter((sale) => !sale.isPrinted).map((sale) => sale.saleId)
const kept = () => onDevice<string[]>('delivered', useTerminalStore().cafeId)

function recall(): void {
  for (const one of kept().read() ?? []) delivered.add(one)
}

function remember(marks: readonly string[]): void {
  for (const one of marks) delivered.add(one)
  kept().write([...new Set([...(kept().read() ?? []), ...marks])])
}

function forget(sales: readonly number[]): void {
  const isTold = (one: string) => sales.includes(saleOf(one))
  for (const one of [...delivered].filter(isTold)) delivered.delete(one)
  const rest = kept()
    .read()
    ?.filter((one) => !isTold(one))
  kept().write(rest?.length ? rest : undefined)
}

/** The tickets of each department, by what its own printer has had. */
function ticketsFor(lines: readonly SaleLine[], make: typeof orderTickets): Ticket[] {
  const { departments } = useTerminalStore()
  const { user } = useUserStore()
  recall()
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
  await report(sales)
  const refusal = outcomes.find((outcome) => outcome.status === 'rejected')
  if (refusal) throw refusal.reason
}

async function printOrder({ departmentId, printer, lines, body }: Ticket) {
  if (!printer.id) {
    const { t } = useMessages(floorMessages)
    const text = t('noOrderPrinter', { department: body.departmentName })
    notify.danger(text, 10_000)
    throw new ApplicationError(text)
  }
  await printService(printer.ip, printer.port).printOrder(printer.id, body)
  remember(saleIdsOf(lines).map((saleId) => mark(departmentId, saleId)))
}

const retry = useTimeoutFn(() => unreported(reportPrinted).catch(console.warn), 10_000, {
  immediate: false,
})

async function report(sales: number[]): Promise<void> {
  if (!sales.length) return
  const store = useTerminalStore()
  try {
    await store.sellingPrintUpdate(sales)
    forget(sales)
  } catch (failure) {
    if (isRefusal(failure)) throw failure
    // The papers are out: nobody has to press again for the server's sake.
    retry.start()
  }
}

/** Tells the server of papers that it hasn't heard of yet. */
export async function reportPrinted(): Promise<void> {
  recall()
  const printed = new Set([...delivered].map(saleOf))
  if (!printed.size) return
  const hasBeenPrinted = (saleId: number) => printed.has(saleId)
  const lines = useTerminalStore().selling.filter((line) => openSales(line).some(hasBeenPrinted))
  const isOpen = new Set(lines.flatMap(openSales))
  forget([...printed].filter((saleId) => !isOpen.has(saleId)))
  await report(printedSales(lines, dueOrders(lines)).filter(hasBeenPrinted))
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
