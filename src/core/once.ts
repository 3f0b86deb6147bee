import { ask } from '@/core/ask'
import { notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { tellFailure, unreported } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { onDevice } from '@/core/onDevice'
import { pageVisit } from '@/core/router/trail'
import { useUserStore } from '@/core/session/user'

type Mark = string | number

/** By what a deed is found at the server when its answer is lost. */
export interface Trace<Sent extends unknown[], Row, Answer = unknown> {
  /** Reads where the deed shows once it is done. */
  rows: (...sent: Sent) => Promise<readonly Row[]>
  /**
   * Whether a row that is new since the request holds all that was sent: see `holds`. A movement
   * counts only where the server names me; where it names nobody, "perhaps" asks the user.
   */
  isLike: (row: Row, ...sent: Sent) => MaybePromise<boolean | 'perhaps'>
  /** How the user knows the deed again: "Выплата ЗП, 1 000 ₽". */
  called: (...sent: Sent) => string
  /** Makes the answer of a row that was found, for callers that need one. */
  answer?: (row: Row, ...sent: Sent) => MaybePromise<NoInfer<Answer>>
  /** What tells a row from all others; its `id` if nothing else is given. */
  mark?: (row: Row) => Mark
  /** The marks of the rows that the client holds already; spares the look before the request. */
  shown?: (...sent: Sent) => readonly Mark[]
  /** Deeds at one place go one after the other: the cafe, unless something smaller is given. */
  place?: (...sent: Sent) => Mark
}

type MaybePromise<T> = T | Promise<T>

/** A request that nobody knows the end of. */
interface Unanswered {
  sent: unknown[]
  /** Marks of the rows that were there before. */
  known: readonly Mark[]
  /** The visit to a page in which it was sent; another one's form is about something else. */
  visit?: number
}

/**
 * What was sent before without an answer stands at the server, but something else has been typed
 * since: nothing more was sent.
 */
export class DoneBefore extends Error {
  override readonly name = 'DoneBefore'
  readonly row: unknown

  constructor(row: unknown) {
    super('done before')
    this.row = row
  }
}

/** By user, kind of deed and place. */
const unanswered = new Map<string, Unanswered>()
const running = new Map<string, Promise<unknown>>()

/** What would cost money stays on the device as well. */
const keptUnder = (key: string) => onDevice<Unanswered>('unanswered', key)
const recall = (key: string, isKept = false) =>
  unanswered.get(key) ?? (isKept ? keptUnder(key).read() : undefined)

function remember(key: string, request: Unanswered, isKept = false): void {
  unanswered.set(key, request)
  if (isKept) keptUnder(key).write({ ...request, visit: undefined })
}

function forget(key: string, isKept = false): void {
  unanswered.delete(key)
  if (isKept) keptUnder(key).write(undefined)
}

const isSlow = (failure: unknown) =>
  failure instanceof HttpFailure && (failure.hasTimedOut || failure.status === 504)
const wait = (duration: number) => new Promise((resolve) => setTimeout(resolve, duration))

/** Looks again for as long as the server may still be at it. */
export async function lookFor<T>(look: () => Promise<T>, failure: unknown): Promise<T | undefined> {
  for (const pause of looks[isSlow(failure) ? 'slow' : 'cut']) {
    await wait(pause)
    // The line may still be down; the next press looks first.
    const found = await look().catch(() => undefined)
    if (found) return found
  }
  return undefined
}

async function isWantedAgain(name: string): Promise<boolean> {
  const { t } = useMessages()
  const whose = useUserStore().user?.userId
  const isAgain = await ask({ title: t('perhapsDone', { name }), yes: t('doAgain'), no: t('no') })
  // A sign-out is no answer: whoever comes back is asked again.
  if (useUserStore().user?.userId !== whose) throw new ApplicationError('signed out')
  return isAgain
}

/** How long after a loss the server is looked at, in ms: what is slow may still come. */
const looks = { slow: [0, 3000, 4000, 4000, 5000], cut: [0, 2000], late: 20_000 }

/**
 * Wraps a call that creates, books or moves something, so that it is done once, however many
 * presses it takes. Only a refusal is a no: after everything else the server is looked at, and only
 * what isn't there is sent again. The wrapped call is used like the one it wraps; after a loss it
 * resolves with what `answer` makes of the row that was found.
 */
function once<Sent extends unknown[], Answer, Row>(
  isMovement: boolean,
  name: string,
  send: (...sent: Sent) => Promise<Answer>,
  trace: Trace<Sent, Row, Answer>,
) {
  const markOf = trace.mark ?? ((row: Row) => (row as { id: Mark }).id)
  const called = (sent: unknown[]) => trace.called(...(sent as Sent))
  const isLike = (row: Row, sent: unknown[]) =>
    unreported(async () => trace.isLike(row, ...(sent as Sent)))
  const read = (sent: unknown[]) => unreported(() => trace.rows(...(sent as Sent)))

  async function marksBefore(sent: Sent): Promise<readonly Mark[]> {
    if (trace.shown) return trace.shown(...sent)
    try {
      return (await read(sent)).map(markOf)
    } catch (failure) {
      // Who may do it needn't be allowed to read where it shows.
      if (isRefusal(failure)) return []
      throw failure
    }
  }

  /** The row that a request has left; "perhaps" when the server doesn't tell whether it has. */
  async function find({ sent, known }: Unanswered): Promise<{ row: Row } | 'perhaps' | undefined> {
    let rows: readonly Row[]
    try {
      rows = await read(sent)
    } catch (failure) {
      if (isRefusal(failure)) return 'perhaps'
      throw failure
    }
    let isUnsure = false
    for (const row of rows.filter((one) => !known.includes(markOf(one)))) {
      const isMine = await isLike(row, sent)
      if (isMine === true) return { row }
      isUnsure ||= isMine === 'perhaps'
    }
    return isUnsure ? 'perhaps' : undefined
  }

  const answerOf = async (row: Row, sent: Sent) => trace.answer?.(row, ...sent)

  /** Looks for what a press before this one has left; resolves with whether there is nothing to send. */
  async function hasBeenDone(key: string, earlier: Unanswered, sent: Sent) {
    const found = await find(earlier)
    if (!found) return undefined
    const name = called(earlier.sent)
    if (found === 'perhaps') {
      const isAgain = await isWantedAgain(name)
      forget(key, isMovement)
      return isAgain ? undefined : { answer: undefined }
    }
    forget(key, isMovement)
    if (isEqual(earlier.sent, sent)) return { answer: await answerOf(found.row, sent) }
    if (!isMovement && earlier.visit !== pageVisit()) return undefined
    notify.info(useMessages().t('doneBefore', { name }), 10_000)
    throw new DoneBefore(found.row)
  }

  /** A server may get to the first request long after the second; nobody can prevent that. */
  async function nameTwins(earlier: Unanswered) {
    await wait(looks.late)
    const rows = await read(earlier.sent).catch(() => [])
    const fresh = rows.filter((row) => !earlier.known.includes(markOf(row)))
    const likes = await Promise.all(fresh.map((row) => isLike(row, earlier.sent)))
    if (likes.filter(Boolean).length < 2) return
    notify.danger(useMessages().t('doneTwice', { name: called(earlier.sent) }), 20_000)
  }

  async function run(key: string, sent: Sent): Promise<Answer | undefined> {
    const earlier = recall(key, isMovement)
    const done = earlier && (await hasBeenDone(key, earlier, sent))
    if (done) return done.answer
    const request = { sent, known: await marksBefore(sent), visit: pageVisit() }
    remember(key, request, isMovement)
    try {
      const answer = await unreported(() => send(...sent))
      forget(key, isMovement)
      if (earlier && isEqual(earlier.sent, sent)) void nameTwins(earlier)
      return answer
    } catch (failure) {
      if (isRefusal(failure)) forget(key, isMovement)
      if (isRefusal(failure) || !(failure instanceof HttpFailure)) throw failure
      const found = await lookFor(() => find(request), failure)
      if (!found) throw failure
      if (found !== 'perhaps') {
        forget(key, isMovement)
        return answerOf(found.row, sent)
      }
      const isAgain = await isWantedAgain(called(sent))
      forget(key, isMovement)
      return isAgain ? run(key, sent) : undefined
    }
  }

  return async (...sent: Sent): Promise<Answer | undefined> => {
    const place = trace.place?.(...sent) ?? String(sent[0])
    const key = [useUserStore().user?.userId ?? '', name, place].join('/')
    const before = running.get(key)
    const turn = () => run(key, sent)
    const work = before ? before.then(turn, turn) : turn()
    running.set(key, work)
    try {
      return await work
    } catch (failure) {
      if (failure instanceof HttpFailure) tellFailure(failure)
      throw failure
    } finally {
      if (running.get(key) === work) running.delete(key)
    }
  }
}

/** Makes a record, or changes a state. */
export const makeOnce = <Sent extends unknown[], Answer, Row>(
  name: string,
  send: (...sent: Sent) => Promise<Answer>,
  trace: Trace<Sent, Row, Answer>,
) => once(false, name, send, trace)

/** Moves money or goods: remembered over a reload and a sign-out, too. */
export const moveOnce = <Sent extends unknown[], Answer, Row>(
  name: string,
  send: (...sent: Sent) => Promise<Answer>,
  trace: Trace<Sent, Row, Answer>,
) => once(true, name, send, trace)

/**
 * The trace of a deed that leaves no row: `isDone` looks whether all stands as it was wanted. Nothing
 * of what was sent names its place: it may be a password.
 */
export const seenBy = <Sent extends unknown[]>(
  isDone: (...sent: Sent) => Promise<boolean>,
  called: (...sent: Sent) => string,
): Trace<Sent, { id: number }> => ({
  rows: async (...sent) => ((await isDone(...sent)) ? [{ id: 1 }] : []),
  isLike: () => true,
  shown: () => [],
  place: () => '',
  called,
})

/**
 * Wraps a removal: what isn't there any more is gone as wanted, whoever removed it. A request
 * without an answer is sent again.
 */
export function gone<Sent extends unknown[]>(remove: (...sent: Sent) => Promise<unknown>) {
  return async (...sent: Sent): Promise<void> => {
    try {
      await unreported(() => remove(...sent)).catch(async (failure) => {
        if (isRefusal(failure)) throw failure
        await wait(looks.cut.at(-1)!)
        await unreported(() => remove(...sent))
      })
    } catch (failure) {
      if (isRefusal(failure) && failure.status === 404) return
      tellFailure(failure)
      throw failure
    }
  }
}
