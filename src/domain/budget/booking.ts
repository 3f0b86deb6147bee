import { defineStore } from 'pinia'
import { ref } from 'vue'
import { HttpFailure } from '@/core/http/exchange'
import type {
  BudgetOperation,
  BudgetPayment,
  BudgetTransfer,
  BudgetTransferRecord,
  PaymentType,
} from './records'
import { getPayments, getTransfers, paymentAdd, transferAdd } from './service'

/** One form of a cafe's budget. */
interface BudgetForm {
  cafeId: number
  type: PaymentType | 'transfer'
}

/** What a form sends, and the row by which its history will show it. */
export type BudgetDeed = { cafeId: number } & (
  | {
      type: PaymentType
      body: BudgetPayment
      row: Pick<BudgetOperation, 'from' | 'where' | 'amount' | 'comment'>
    }
  | {
      type: 'transfer'
      body: BudgetTransfer
      row: Pick<BudgetTransferRecord, 'from' | 'to' | 'amount'>
    }
)

interface Sent {
  deed: BudgetDeed
  /** Rows alike that its history had before. */
  known: string[]
}

const keyOf = ({ cafeId, type }: BudgetForm) => `${cafeId}/${type}`

const send = (deed: BudgetDeed) =>
  deed.type === 'transfer'
    ? transferAdd(deed.cafeId, deed.body)
    : paymentAdd(deed.cafeId, deed.body)

/** The server may trim a text, and gives a new item the spelling of one that it has. */
const plain = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase()

/** Marks of the history's rows that look like this deed. */
async function rowsLike({ cafeId, type, row }: BudgetDeed): Promise<string[]> {
  const history: Partial<BudgetOperation & BudgetTransferRecord>[] =
    type === 'transfer' ? await getTransfers(cafeId) : await getPayments(cafeId)
  const shown = Object.entries(row) as [keyof BudgetOperation, unknown][]
  return history
    .filter((one) => shown.every(([field, value]) => plain(one[field]) === plain(value)))
    .map(({ id, date }) => String(id ?? date))
}

/**
 * Books each deed once, however many presses it takes. A request without an answer may have been
 * booked: before that form sends anything more, the history tells. What is unanswered stays on the
 * device, so that a reload of the page forgets nothing.
 */
export const useBudgetBooking = defineStore(
  'budgetBooking',
  () => {
    const unanswered = ref<Record<string, Sent>>({})
    /** Forms whose request is on its way, also when their page was left and opened again. */
    const running = ref<string[]>([])

    const isRunning = (form: BudgetForm) => running.value.includes(keyOf(form))
    const forget = (form: BudgetForm) => void delete unanswered.value[keyOf(form)]

    /** What was sent before without an answer and has been booked all the same; told once. */
    async function findBooked(form: BudgetForm): Promise<BudgetDeed | undefined> {
      const sent = unanswered.value[keyOf(form)]
      if (!sent) return undefined
      const rows = await rowsLike(sent.deed)
      if (rows.every((row) => sent.known.includes(row))) return undefined
      forget(form)
      return sent.deed
    }

    async function bookOnce(deed: BudgetDeed): Promise<BudgetDeed> {
      const earlier = await findBooked(deed)
      if (earlier) return earlier
      unanswered.value[keyOf(deed)] = { deed, known: await rowsLike(deed) }
      try {
        await send(deed)
      } catch (failure) {
        // A gateway's failure says nothing about the server behind it.
        if (failure instanceof HttpFailure && Number(failure.status) < 500) forget(deed)
        throw failure
      }
      forget(deed)
      return deed
    }

    /** Resolves with what is booked now: after a loss it may be what was sent before. */
    async function book(deed: BudgetDeed): Promise<BudgetDeed> {
      running.value.push(keyOf(deed))
      try {
        return await bookOnce(deed)
      } finally {
        running.value = running.value.filter((key) => key !== keyOf(deed))
      }
    }

    return { unanswered, isRunning, findBooked, book }
  },
  { scope: 'user', persist: true },
)
