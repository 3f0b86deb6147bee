import { ref } from 'vue'
import { HttpFailure } from '@/core/http/exchange'
import { serverNow } from '@/core/http/serverClock'

type Mark = string | number

interface Sent<Deed> {
  deed: Deed
  at: number
  /** Rows alike that the history had before. */
  known: Mark[]
}

interface Steps<Place, Deed extends Place> {
  /** What books one after the other, such as a form or a person. */
  keyOf(place: Place): string
  send(deed: Deed): Promise<unknown>
  /** Marks of the rows in the server's history since a moment that look like this deed. */
  rowsLike(deed: Deed, since: number): Promise<Mark[]>
}

/**
 * The setup of a store that books each movement of money once, however many presses it takes. A request without
 * an answer may have been booked: before anything more is sent there, the history tells. The store
 * keeps what is unanswered on the device, so that a reload of the page forgets nothing.
 */
export function moneyOnce<Place, Deed extends Place>({
  keyOf,
  send,
  rowsLike,
}: Steps<Place, Deed>) {
  const unanswered = ref<Record<string, Sent<Deed>>>({})
  /** Places whose request is on its way, also when their page was left and opened again. */
  const running = ref<string[]>([])

  const isRunning = (place: Place) => running.value.includes(keyOf(place))
  const forget = (place: Place) => void delete unanswered.value[keyOf(place)]

  /** What was sent before without an answer and has been booked all the same; told once. */
  async function findBooked(place: Place): Promise<Deed | undefined> {
    const sent = unanswered.value[keyOf(place)] as Sent<Deed> | undefined
    if (!sent) return undefined
    const rows = await rowsLike(sent.deed, sent.at)
    if (rows.every((row) => sent.known.includes(row))) return undefined
    forget(place)
    return sent.deed
  }

  async function sendOnce(deed: Deed): Promise<Deed> {
    const earlier = await findBooked(deed)
    if (earlier) return earlier
    const at = serverNow()
    const known = await rowsLike(deed, at)
    Object.assign(unanswered.value, { [keyOf(deed)]: { deed, at, known } })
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
  async function book(deed: Deed): Promise<Deed> {
    running.value.push(keyOf(deed))
    try {
      return await sendOnce(deed)
    } finally {
      running.value = running.value.filter((key) => key !== keyOf(deed))
    }
  }

  return { unanswered, isRunning, findBooked, book }
}
