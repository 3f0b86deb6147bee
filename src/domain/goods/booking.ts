import dayjs from 'dayjs'
import { HttpFailure } from '@/core/http/exchange'
import { serverNow } from '@/core/http/serverClock'
import { momentOf, serverDay } from '@/core/format/utc'
import { isEqual } from '@/core/mergeChanges'
import type { JournalEntry } from './records'
import { getList } from './service'

/** By what the journal's row of a document is known. */
export interface Trace {
  type: string
  /** UTC; without one the server sets the time. */
  createdAt?: string
  from?: string
  to?: string
}

const isRowOf = (entry: JournalEntry, { type, createdAt, from, to }: Trace) =>
  entry.type === type &&
  (!createdAt || momentOf(entry.createdAt) === momentOf(createdAt)) &&
  (from === undefined || entry.from === from) &&
  (to === undefined || entry.to === to)

/** The days around it, whatever zone the server counts them in. */
function entriesAround(cafeId: number, { createdAt }: Trace) {
  const day = dayjs.utc(createdAt ? momentOf(createdAt) : serverNow())
  return getList(
    cafeId,
    day.subtract(1, 'day').format(serverDay),
    day.add(1, 'day').format(serverDay),
  )
}

/**
 * Books one document, however many presses it takes. A request without an answer may have been
 * booked: before anything is sent again, the journal tells.
 */
export function bookingOnce(cafeId: number) {
  let unanswered: { trace: Trace; document: object; known: ReadonlySet<number> } | undefined

  /** Whether the document is in the journal although nobody has heard of it. */
  async function isBookedUnheard(): Promise<boolean> {
    if (!unanswered) return false
    const { trace, known } = unanswered
    const entries = await entriesAround(cafeId, trace)
    return entries.some((entry) => !known.has(entry.id) && isRowOf(entry, trace))
  }

  /**
   * Resolves with whether what is booked now is what was given; after a lost answer it may be the
   * document as it was before a change.
   */
  async function book<D extends object>(
    trace: Trace,
    document: D,
    send: (cafeId: number, document: D) => Promise<unknown>,
  ): Promise<boolean> {
    if (await isBookedUnheard()) return isEqual(unanswered?.document, document)
    const known = new Set((await entriesAround(cafeId, trace)).map(({ id }) => id))
    try {
      await send(cafeId, document)
      return true
    } catch (failure) {
      const isRefused = failure instanceof HttpFailure && Number(failure.status) < 500
      unanswered = isRefused ? undefined : { trace, document, known }
      throw failure
    }
  }

  return { book, isBookedUnheard }
}
