import { promiseTimeout } from '@vueuse/core'
import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { showUntilClosed } from '@/core/device/lastingNotices'
import { apiPath } from '@/core/http/apiPath'
import { isRefusal } from '@/core/http/exchange'
import { http } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { useAuthStore } from '@/core/session/auth'
import { beforeSignOut } from '@/core/session/session'
import { settings } from '@/core/settings'
import { sameValue } from '@/core/values'
import { untilDone } from '@/domain/terminal/selling/farewell'
import type { Id } from '@/domain/terminal/records'
import type { TerminalUpdate } from '@/domain/terminal/snapshot'

/** A payment whose outcome the cashier doesn't know yet. */
export interface UnsettledPayment {
  cafeId: number
  receiptId: Id
  /** The server has taken it; what is left is its fiscal receipt. */
  isBooked: boolean
  /** What the cashier has to read about it. */
  news: string
}

export const unsettledMessages = {
  receiptClosed: [
    'Чек уже закрыт. Проверьте фискальный чек',
    'The receipt is already closed. Check the fiscal receipt',
  ],
  checkFiscal: ['Проверьте фискальный чек', 'Check the fiscal receipt'],
} satisfies Catalogue

const storageKey = 'payments'
const pause = 3000
/** What isn't booked by then never reached the server. */
const longestWay = 60_000

/**
 * The payments of this window, each until the cashier knows its outcome. They outlive the page and
 * the cafe: the server books them whether or not anybody waits for the answer.
 */
export const useUnsettledPayments = defineStore('unsettledPayments', () => {
  const auth = useAuthStore()
  const { t } = useMessages(unsettledMessages)
  const payments = shallowRef<readonly UnsettledPayment[]>([])

  const others = (receiptId: Id) =>
    payments.value.filter((one) => !sameValue(one.receiptId, receiptId))

  /** One for all receipts with the same news: a register may be out of order all night. */
  function noticeOf({ news }: UnsettledPayment): string {
    const alike = payments.value.filter((one) => one.news === news)
    return `${alike.map(({ receiptId }) => `#${receiptId}`).join(', ')} · ${news}`
  }

  function change(next: readonly UnsettledPayment[]) {
    payments.value = next
    keep(next)
  }

  /** The payment goes out; its outcome is unknown until `end` or `tell`. */
  function begin(cafeId: number, receiptId: Id): UnsettledPayment {
    const payment = { cafeId, receiptId, isBooked: false, news: '' }
    change([...others(receiptId), payment])
    return payment
  }
  const book = (payment: UnsettledPayment) =>
    change([...others(payment.receiptId), { ...payment, isBooked: true }])
  const end = ({ receiptId }: UnsettledPayment) => change(others(receiptId))

  /** Shows what has come of a receipt, also on the next page, until the cashier closes the notice. */
  function tell(cafeId: number, receiptId: Id, news: string) {
    change([...others(receiptId), { cafeId, receiptId, isBooked: true, news }])
  }

  /** Asks the cafe what has become of a payment until it is known. */
  async function findOut(payment: UnsettledPayment) {
    const { cafeId, receiptId } = payment
    const path = apiPath`/api/cafe/${cafeId}/terminal/receipts`
    const latest = performance.now() + longestWay
    // It may be sent anew meanwhile, and is another one then.
    const isCurrent = () => payments.value.includes(payment)
    // Without a sign-in nobody answers; the next one looks again.
    while (isCurrent() && auth.token) {
      try {
        const answer = await Promise.race([
          http.get<TerminalUpdate>(path, { silent: true, counted: false }),
          // What is on its way when another cafe opens is dropped.
          promiseTimeout(settings.httpTimeout),
        ])
        if (!isCurrent()) return
        const isOpen = answer && (answer.receipts ?? []).some(({ id }) => sameValue(id, receiptId))
        if (isOpen === false) return tell(cafeId, receiptId, t('receiptClosed'))
        if (isOpen && performance.now() > latest) return end(payment)
      } catch (failure) {
        if (isRefusal(failure)) return tell(cafeId, receiptId, t('checkFiscal'))
      }
      await promiseTimeout(pause)
    }
  }

  change(kept())
  // What another page, or an earlier sign-in, has left open; its news are for whoever is there.
  watch(
    () => auth.token !== null,
    (isSomebodyHere) => {
      if (!isSomebodyHere) return
      for (const payment of payments.value) if (!payment.news) void findOut(payment)
    },
    { immediate: true },
  )
  showUntilClosed(
    () => (auth.token ? payments.value.filter(({ news }) => news).map(noticeOf) : []),
    (text) => change(payments.value.filter((one) => !one.news || noticeOf(one) !== text)),
  )

  return {
    begin,
    book,
    end,
    tell,
    findOut,
    /** Whether a payment of the cafe may have changed receipts and balances unseen. */
    isAnswerMissing: (cafeId: number) =>
      payments.value.some((one) => one.cafeId === cafeId && !one.isBooked),
    /** Whether the outcome of any payment is still to come. */
    isUnderWay: () => payments.value.some(({ news }) => !news),
    /** Whether this window has sent a payment of the receipt. */
    isKnown: (receiptId: Id) => payments.value.some((one) => sameValue(one.receiptId, receiptId)),
    isTold: (receiptId: Id) =>
      payments.value.some((one) => one.news && sameValue(one.receiptId, receiptId)),
  }
})

/** A payment ends under the name that took it, its fiscal receipt included. */
beforeSignOut(async () => {
  await untilDone(useUnsettledPayments().isUnderWay)
  return true
})

function kept(): UnsettledPayment[] {
  try {
    const payments: unknown = JSON.parse(sessionStorage.getItem(storageKey) ?? '[]')
    return Array.isArray(payments) ? (payments as UnsettledPayment[]) : []
  } catch {
    return []
  }
}

function keep(payments: readonly UnsettledPayment[]): void {
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(payments))
  } catch {
    // Without storage they are known as long as the page lives.
  }
}
