import { useEventListener } from '@vueuse/core'
import { shallowRef } from 'vue'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { HttpFailure } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { useAuthStore } from '@/core/session/auth'
import { onSessionEnd } from '@/core/session/session'
import { printService } from '@/domain/printing/printService'
import type { SaleLine } from '../records'
import { ticketMessages } from './ticketMessages'
import type { Ticket } from './tickets'

type StorageKey = 'cancellations' | 'removals'
const retryAfter = 10_000

/** Tickets that their printers surely haven't had yet. */
export const waitingCancellations = shallowRef<readonly Ticket[]>([])

/** Lines that the server may be taking off the floor: only then does their department hear of it. */
export interface Removal {
  cafeId: number
  lines: readonly SaleLine[]
  comment: string
  /** By the server's clock. */
  since: number
}

export const removalsUnderWay = new Set<Removal>()
// Without a sign-in nobody looks after them, and the next page would take another's removal for theirs.
onSessionEnd(() => removalsUnderWay.clear())

/** The cooks have been told by word of mouth. */
export function dropCancellation(cancellation: Ticket): void {
  waitingCancellations.value = waitingCancellations.value.filter((one) => one !== cancellation)
}

/**
 * Prints tickets that take orders back. A cook who isn't told goes on cooking, so a printer that
 * is off gets them when it is back, also when the page has been loaded anew meanwhile.
 */
export function sendCancellations(cancellations: readonly Ticket[]): void {
  for (const cancellation of cancellations) void deliver(cancellation)
}

async function deliver(cancellation: Ticket): Promise<void> {
  const isWaiting = () => waitingCancellations.value.includes(cancellation)
  for (;;) {
    try {
      await printTicket(cancellation)
      return dropCancellation(cancellation)
    } catch {
      // Surely not printed, and told.
    }
    if (!isWaiting()) waitingCancellations.value = [...waitingCancellations.value, cancellation]
    do await new Promise((resolve) => setTimeout(resolve, retryAfter))
    while (isWaiting() && !(await isOn(cancellation).catch(() => false)))
    if (!isWaiting()) return
  }
}

/**
 * Every ticket's way to its printer. Resolves with whether it is printed: without an answer from a
 * printer that can be reached nobody knows, and the cashier is asked to look. Fails when it surely
 * isn't.
 */
export async function printTicket(ticket: Ticket): Promise<boolean> {
  const { printer, body } = ticket
  const { comment, ...order } = body
  const isOrder = comment === undefined
  const { t } = useMessages(ticketMessages)
  if (!printer.id) {
    const text = t('noOrderPrinter', { department: body.departmentName })
    notify.danger(text, 10_000)
    throw new ApplicationError(text)
  }
  const service = printService(printer.ip, printer.port)
  try {
    if (isOrder) await service.printOrder(printer.id, order)
    else await service.printCancellation(printer.id, { ...order, comment })
    return true
  } catch (failure) {
    if (!(await mayBePrinted(failure, ticket))) throw failure
    notify.takeBack((failure as Error).message)
    useLastingNotices().tell(t(isOrder ? 'checkOrder' : 'checkCancellation', nameOf(body)))
    return false
  }
}

const isOn = async ({ printer }: Ticket) =>
  (await printService(printer.ip, printer.port).checkConnection(printer.id!)).status

async function mayBePrinted(failure: unknown, ticket: Ticket): Promise<boolean> {
  if (!(failure instanceof HttpFailure) || failure.status) return false
  const isReached = () =>
    isOn(ticket).then(
      () => true,
      () => false,
    )
  return failure.hasTimedOut || isReached()
}

/** "Кухня" and "Чай чёрный ×2, Латте ×1 (Стол 3)": by the time somebody reads it he may be elsewhere. */
export function nameOf({ departmentName, tileName, selling }: Ticket['body']) {
  const names = selling.map(({ name, quantity }) => `${name} ×${quantity}`).join(', ')
  return { department: departmentName, pieces: tileName ? `${names} (${tileName})` : names }
}

/** Goes on with what waited when the page was left. */
export function resumeCancellations(): void {
  sendCancellations(takeStored<Ticket>('cancellations').filter((one) => one?.printer && one.body))
}

/** What the server was still taking off the floor when the page was left. */
export const takeRemovals = () =>
  takeStored<Removal>('removals').filter((one) => Array.isArray(one?.lines))

function takeStored<T>(key: StorageKey): T[] {
  try {
    const stored: unknown = JSON.parse(sessionStorage.getItem(key) ?? '[]')
    sessionStorage.removeItem(key)
    return Array.isArray(stored) ? stored : []
  } catch {
    return []
  }
}

function store(key: StorageKey, waiting: readonly object[]): void {
  if (!waiting.length) return
  try {
    sessionStorage.setItem(key, JSON.stringify(waiting))
  } catch {
    // Without room for them they end with the page.
  }
}

// Kept from one page to the next alone: a duplicated window would print them, too, and after a
// sign-out nobody's name stays behind.
useEventListener('pagehide', () => {
  if (!useAuthStore().loggedIn) return
  store('cancellations', waitingCancellations.value)
  store('removals', [...removalsUnderWay])
})
// A page that the browser brings back as it was still has them in hand.
useEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  takeStored('cancellations')
  takeStored('removals')
})
