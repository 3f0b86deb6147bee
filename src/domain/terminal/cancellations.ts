import { useEventListener } from '@vueuse/core'
import { shallowRef } from 'vue'
import { notify } from '@/core/device/notify'
import { HttpFailure } from '@/core/http/exchange'
import { useMessages } from '@/core/i18n/messages'
import { useAuthStore } from '@/core/session/auth'
import type { DepartmentPrinter } from '@/domain/departments/departments'
import { printService, type CancelTicket } from '@/domain/printing/printService'
import { floorMessages } from './messages'

export interface Cancellation {
  printer: DepartmentPrinter
  body: CancelTicket
}

const storageKey = 'cancellations'
const retryAfter = 10_000

/** Tickets that their printers surely haven't had yet. */
export const waitingCancellations = shallowRef<readonly Cancellation[]>([])

/** The cooks have been told by word of mouth. */
export function dropCancellation(cancellation: Cancellation): void {
  waitingCancellations.value = waitingCancellations.value.filter((one) => one !== cancellation)
}

/**
 * Prints tickets that take orders back. A cook who isn't told goes on cooking, so a printer that
 * is off gets them when it is back, also when the page has been loaded anew meanwhile.
 */
export function sendCancellations(cancellations: readonly Cancellation[]): void {
  for (const cancellation of cancellations) void deliver(cancellation)
}

async function deliver(cancellation: Cancellation): Promise<void> {
  const { printer, body } = cancellation
  const service = printService(printer.ip, printer.port)
  const isOn = () => service.checkConnection(printer.id!).then(({ status }) => status)
  const isWaiting = () => waitingCancellations.value.includes(cancellation)
  for (;;) {
    try {
      await service.printCancellation(printer.id!, body)
      return dropCancellation(cancellation)
    } catch (failure) {
      if (await mayBePrinted(failure, isOn)) {
        notify.danger(useMessages(floorMessages).t('checkCancellation', nameOf(body)), 30_000)
        return dropCancellation(cancellation)
      }
    }
    if (!isWaiting()) waitingCancellations.value = [...waitingCancellations.value, cancellation]
    do await new Promise((resolve) => setTimeout(resolve, retryAfter))
    while (isWaiting() && !(await isOn().catch(() => false)))
    if (!isWaiting()) return
  }
}

/** Without an answer from a printer that can be reached nobody knows; a second ticket misleads. */
async function mayBePrinted(failure: unknown, isOn: () => Promise<boolean>): Promise<boolean> {
  if (!(failure instanceof HttpFailure) || failure.status) return false
  const isReached = () =>
    isOn().then(
      () => true,
      () => false,
    )
  return failure.hasTimedOut || (await isReached())
}

/** "Кухня" and "Чай чёрный ×2, Латте ×1" */
export function nameOf({ departmentName, selling }: CancelTicket) {
  const pieces = selling.map(({ name, quantity }) => `${name} ×${quantity}`).join(', ')
  return { department: departmentName, pieces }
}

/** Goes on with what waited when the page was left. */
export function resumeCancellations(): void {
  sendCancellations(takeStored())
}

function takeStored(): Cancellation[] {
  try {
    const stored: unknown = JSON.parse(sessionStorage.getItem(storageKey) ?? '[]')
    sessionStorage.removeItem(storageKey)
    return Array.isArray(stored) ? stored.filter((one) => one?.printer && one.body) : []
  } catch {
    return []
  }
}

// Kept from one page to the next alone: a duplicated window would print them, too, and after a
// sign-out nobody's name stays behind.
useEventListener('pagehide', () => {
  if (!waitingCancellations.value.length || !useAuthStore().loggedIn) return
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(waitingCancellations.value))
  } catch {
    // Without room for them they end with the page.
  }
})
