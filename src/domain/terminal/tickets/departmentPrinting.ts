import { promiseTimeout, useEventListener, useTimeoutFn } from '@vueuse/core'
import { shallowReactive } from 'vue'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { notify } from '@/core/device/notify'
import { momentOf } from '@/core/format/utc'
import { isRefusal } from '@/core/http/exchange'
import { tellFailure, unreported } from '@/core/http/http'
import { clockError, serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { onDevice } from '@/core/onDevice'
import { longest, lookFor, sure } from '@/core/sure'
import { fullName } from '@/core/session/records'
import { namesMe, useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { terminalShiftSource, type ReceiptDeletedSale } from '@/domain/shifts/shiftSource'
import {
  nameOf,
  printTicket,
  removalsUnderWay,
  sendCancellations,
  takeRemovals,
  type Removal,
} from './cancellations'
import type { MergedSale, SaleLine } from '../records'
import { namesOf, partsOf, saleIdsOf } from '../sales'
import { useTerminalStore } from '../store'
import { ticketMessages } from './ticketMessages'
import { ticketsFor, type DepartmentTicket } from './tickets'

/**
 * Sales that a department's printer has had, while the server doesn't know it yet: another
 * department's printer was off, or the report failed. They aren't printed there again, also when
 * the page has been loaded anew or somebody else serves here.
 */
const delivered = new Set<string>()
const mark = (departmentId: number, saleId: number) => `${departmentId}:${saleId}`
const saleOf = (one: string) => Number(one.split(':')[1])
const openSales = (lines: readonly SaleLine[]) =>
  saleIdsOf(partsOf(lines, (sale) => !sale.isPrinted))
const kept = () => onDevice<string[]>('delivered', useTerminalStore().cafeId)

function recall(): void {
  for (const one of kept().read() ?? []) delivered.add(one)
}

function remember(marks: readonly string[], { read, write }: ReturnType<typeof kept>): void {
  for (const one of marks) delivered.add(one)
  write([...new Set([...(read() ?? []), ...marks])])
}

/** This page still knows them: a cancellation may be waiting for another order's end. */
function forget(sales: readonly number[]): void {
  const rest = kept()
    .read()
    ?.filter((one) => !sales.includes(saleOf(one)))
  kept().write(rest?.length ? rest : undefined)
}

/** Orders that their printers are still at, with their ends. */
const underWay = shallowReactive(new Map<DepartmentTicket, Promise<unknown>>())
const orders = ({ lines }: DepartmentTicket, saleId: number) => saleIdsOf(lines).includes(saleId)

const hasHad = (departmentId: number, { saleId, isPrinted }: MergedSale) =>
  Boolean(isPrinted) || delivered.has(mark(departmentId, saleId))
const isSent = (departmentId: number, sale: MergedSale) =>
  hasHad(departmentId, sale) ||
  [...underWay.keys()].some((one) => one.departmentId === departmentId && orders(one, sale.saleId))

/** What tickets for these lines are made of: orders, or with a comment cancellations. */
function sourceOf(lines: readonly SaleLine[], comment?: string) {
  const { departments } = useTerminalStore()
  const { user } = useUserStore()
  recall()
  return { lines, departments, hasHad, employee: user ? fullName(user) : '', comment }
}

export const ordersOf = (lines: readonly SaleLine[]) =>
  ticketsFor({ ...sourceOf(lines), hasHad: isSent })

/** What of the lines a department waits for. */
export function unsentOf(lines: readonly SaleLine[]): SaleLine[] {
  const sales = new Set(ordersOf(lines).flatMap((ticket) => saleIdsOf(ticket.lines)))
  return partsOf(lines, ({ saleId }) => sales.has(saleId))
}

/** The same pieces as they stand now, wherever they have been moved. */
export function nowOf(lines: readonly SaleLine[]): SaleLine[] {
  const sales = new Set(saleIdsOf(lines))
  return partsOf(useTerminalStore().selling, ({ saleId }) => sales.has(saleId))
}

/** Pieces whose removal the departments know of. */
const removed = new Set<number>()
const noteRemoved = (lines: readonly SaleLine[]) =>
  saleIdsOf(lines).forEach((id) => removed.add(id))

function tellLeft(lines: readonly SaleLine[], key: 'checkKnown' | 'checkPaid' = 'checkPaid'): void {
  const { t } = useMessages(ticketMessages)
  if (lines.length) useLastingNotices().tell(t(key, { pieces: namesOf(lines) }))
}

/**
 * Reads the floor before something is done with the pieces that were listed, and names those that
 * have left it: another till may have taken the payment.
 */
export async function lookAgain(
  listed: readonly SaleLine[],
  key?: 'checkKnown' | 'checkPaid',
): Promise<void> {
  const store = useTerminalStore()
  await store.getStateReceipts()
  const known = new Set([...saleIdsOf(store.selling), ...removed])
  // Presses that weren't booked yet had no number.
  tellLeft(
    partsOf(listed, ({ saleId }) => saleId > 0 && !known.has(saleId)),
    key,
  )
}

/** As long may printers hold the cashier up, in ms. */
const attention = 3000

/**
 * Prints the open orders among the lines and reports them. What a printer refuses stays open, and
 * the refusal is passed on; one that comes when nobody waits any more is told by a notice.
 */
export async function printOrders(listed: readonly SaleLine[]): Promise<void> {
  await lookAgain(unsentOf(listed), 'checkKnown')
  const lines = nowOf(listed)
  const refusals: Error[] = []
  let isAwaited = true
  const papers = ordersOf(lines).map(async (order) => {
    await printOrder(order).catch((refusal: Error) => {
      if (isAwaited) refusals.push(refusal)
      else tellRefused(order, refusal)
    })
    // Each by itself: other tills offer a piece for as long as the server doesn't know of it.
    if (!isAwaited) await reportPrinted().catch(console.warn)
  })
  await Promise.race([Promise.all(papers), promiseTimeout(attention)])
  isAwaited = false
  await report(lines)
  if (refusals[0]) throw refusals[0]
}

async function printOrder(ticket: DepartmentTicket): Promise<void> {
  const { departmentId, lines } = ticket
  // Another cafe may be open when the printer answers.
  const here = kept()
  const paper = printTicket(ticket)
  underWay.set(ticket, paper)
  try {
    if (await paper) {
      remember(
        saleIdsOf(lines).map((saleId) => mark(departmentId, saleId)),
        here,
      )
    }
  } finally {
    underWay.delete(ticket)
  }
}

function tellRefused({ body }: DepartmentTicket, { message }: Error): void {
  notify.takeBack(message)
  const text = useMessages(ticketMessages).t('orderRefused', nameOf(body))
  useLastingNotices().tell(`${text}. ${message}`)
}

// The next page can't know what has become of them.
useEventListener('pagehide', () => {
  const { t } = useMessages(ticketMessages)
  for (const { body } of underWay.keys()) useLastingNotices().tell(t('checkOrder', nameOf(body)))
})

const retry = useTimeoutFn(() => reportPrinted().catch(console.warn), 10_000, {
  immediate: false,
})

/** Tells the server which pieces no department waits for any more, or ever did. */
async function report(lines: readonly SaleLine[], isLate = false): Promise<void> {
  const unsent = new Set(ticketsFor(sourceOf(lines)).flatMap((ticket) => saleIdsOf(ticket.lines)))
  const sales = openSales(lines).filter((saleId) => !unsent.has(saleId))
  if (!sales.length) return
  const store = useTerminalStore()
  try {
    await store.sellingPrintUpdate(sales, isLate)
    forget(sales)
  } catch (failure) {
    if (isRefusal(failure)) {
      tellFailure(failure)
      throw failure
    }
    // The papers are out: nobody has to press again for the server's sake.
    retry.start()
  }
}

/** Tells the server of papers that it hasn't heard of yet. */
export async function reportPrinted(): Promise<void> {
  recall()
  const printed = new Set([...delivered].map(saleOf))
  if (!printed.size) return
  const lines = partsOf(useTerminalStore().selling, ({ saleId }) => printed.has(saleId))
  const isOpen = new Set(openSales(lines))
  forget([...printed].filter((saleId) => !isOpen.has(saleId)))
  await report(lines, true)
}

interface Removing {
  /** All that goes. */
  lines: readonly SaleLine[]
  isThere: () => boolean
  comment: string
  remove: () => Promise<unknown>
}

/**
 * Removes something from the floor and then takes back in the departments what they have had of
 * it. Nobody waits for their printers.
 */
export async function removeAndCancel({ lines, isThere, comment, remove }: Removing) {
  if (!isThere()) return
  const store = useTerminalStore()
  const removal = { cafeId: store.cafeId, lines, comment, since: serverNow() }
  const find = () => findDone(removal, isThere)
  const end = () => void removalsUnderWay.delete(removal)
  removalsUnderWay.add(removal)
  try {
    await sure(
      async () => {
        await remove()
        cancel(lines, comment)
      },
      async () => {
        await store.followReceipts()
        return find()
      },
    )
    end()
  } catch (failure) {
    // If it was done, the cooks learn of it, however long the line is broken.
    if (isRefusal(failure)) end()
    else void store.whenSeen().then(find).finally(end)
    tellFailure(failure)
    throw failure
  }
}

/** Goes on with removals that the server was still at when the page was left. */
export function resumeRemovals(): void {
  const store = useTerminalStore()
  for (const removal of takeRemovals()) {
    removalsUnderWay.add(removal)
    const look = async () => {
      await store.followReceipts()
      return findDone(removal, () => nowOf(removal.lines).length > 0)
    }
    void lookFor(look, removal.since + longest - serverNow()).finally(() =>
      removalsUnderWay.delete(removal),
    )
  }
}

function cancel(gone: readonly SaleLine[], comment: string): void {
  const untold = partsOf(gone, ({ saleId }) => !removed.has(saleId))
  noteRemoved(untold)
  // A department hears of it once it is known whether it has had the order. Another cafe may be open
  // by then, or nobody signed in.
  const source = sourceOf(untold, comment)
  const sales = saleIdsOf(untold)
  const open = [...underWay].filter(([ticket]) => sales.some((id) => orders(ticket, id)))
  void Promise.allSettled(open.map(([, end]) => end)).then(() =>
    sendCancellations(ticketsFor(source)),
  )
}

/** After a lost answer one's own removal looks like a payment by another till. */
async function findDone(
  { cafeId, lines, comment, since }: Removal,
  isThere: () => boolean,
): Promise<true | undefined> {
  if (isThere() || useTerminalStore().cafeId !== cafeId) return undefined
  const gone = await removedOf(lines, since)
  cancel(gone, comment)
  tellLeft(lines.filter((line) => !gone.includes(line)))
  return true
}

/** Which of the lines that have left the floor were removed since then; the others were paid. */
async function removedOf(lines: readonly SaleLine[], since: number): Promise<SaleLine[]> {
  const { cafeId, receipts } = useTerminalStore()
  const { getReceipt } = terminalShiftSource(cafeId)
  const ids = [...new Set(lines.map((line) => line.receiptId))]
  const details = await Promise.all(
    ids.map((id) => unreported(() => getReceipt(id)).catch(() => undefined)),
  )
  return lines.filter((line) => {
    const { receiptId, menuId } = line
    const detail = details[ids.indexOf(receiptId)]
    const isOpen = receipts.some(({ id }) => sameValue(id, receiptId))
    const isIn = (deleted: ReceiptDeletedSale) =>
      sameValue(deleted.priceId, menuId) && momentOf(deleted.deletedAt) > since - clockError
    const names = detail?.salesDeleted.filter(isIn).map((one) => one.sellingDeletedUserFio) ?? []
    // A colleague's till has told the departments itself.
    const isTold = names.length > 0 && names.every((name) => namesMe(name) === false)
    if (isTold) noteRemoved([line])
    return detail && (names.length > 0 || !(detail.receiptClosedAt || isOpen))
  })
}
