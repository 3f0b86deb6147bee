import { ask } from '@/core/ask'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { notify } from '@/core/device/notify'
import { ApplicationError } from '@/core/errors'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { http, tellFailure, uncounted, unreported } from '@/core/http/http'
import { watchSending } from '@/core/http/sentAgain'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { isEqual } from '@/core/mergeChanges'
import { onDevice } from '@/core/onDevice'
import { pageVisit } from '@/core/router/trail'
import { useUserStore } from '@/core/session/user'
import { longest, look, lookFor, second, sure, wait } from '@/core/sure'

type Mark = string | number

/** By what a deed is found at the server when its answer is lost. */
interface Trace<Sent extends unknown[], Row, Answer = unknown> {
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
  /** What tells a row from all others; its `type` and `id` if nothing else is given. */
  mark?: (row: Row) => Mark
  /** The rows that the client holds already; spares the look before the request. */
  shown?: (...sent: Sent) => readonly { id: Mark }[]
  /** Deeds at one place go one after the other: the cafe, unless something smaller is given. */
  place?: (...sent: Sent) => Mark
  /** A look tries a password: each press has one, when the server has had its time. */
  triesPassword?: boolean
}

type MaybePromise<T> = T | Promise<T>

/** A request that nobody knows the end of. */
interface Open {
  sent: unknown[]
  /** Marks of the rows that were there before, as far as anybody could tell. */
  known?: readonly Mark[]
  /** The server's time. */
  sentAt: number
  /** The visit to a page in which it was sent; another one's form is about something else. */
  visit?: number
}

/**
 * What was sent before without an answer stands at the server, but something else is wanted now:
 * nothing more was sent.
 */
export class DoneBefore extends Error {
  override readonly name = 'DoneBefore'
  readonly row: unknown

  constructor(row: unknown) {
    super('done before')
    this.row = row
  }
}

/** An equal press after that is another one. */
const samePress = 15 * 60 * second
/** A server may get to the first request long after the second. */
const late = 20 * second
/** What only serves caution holds nobody up for longer. */
const brief = 3 * second

/** Nothing of the server's has come, so that nobody knows whether there is a line. */
const isUnheard = (failure: unknown) =>
  failure instanceof HttpFailure && (failure.status ?? failure.pageStatus) === undefined

/**
 * Without a line nothing would arrive; a server that answers, but not this, keeps nobody from his work.
 * One list alone may break off, hang or come garbled, so something else is asked for as well.
 */
const isOnLine = () =>
  look(() => http.get('/api/profile', { counted: false })).then(
    () => true,
    (failure) => !isUnheard(failure),
  )

/** By user, kind of deed and place. */
const open = new Map<string, Open>()
const running = new Map<string, Promise<unknown>>()
const onDeviceAs = (key: string) => onDevice<Open>('unanswered', key)

async function isWantedAgain(name: string): Promise<boolean> {
  const { t } = useMessages()
  const whose = useUserStore().user?.userId
  const isAgain = await ask({ title: t('perhapsDone', { name }), yes: t('doAgain'), no: t('no') })
  // A sign-out is no answer: whoever comes back is asked again.
  if (useUserStore().user?.userId !== whose) throw new ApplicationError('signed out')
  return isAgain
}

/** A document that is typed for days has a key of its own: however old, it is the same press. */
const keyOf = (sent: unknown[]) => (sent[1] as { _id?: string } | undefined)?._id

const typeAndId = (row: unknown): Mark => {
  const { type, id } = row as { type?: string; id: Mark }
  return type ? `${type}/${id}` : id
}

/**
 * Wraps a call that makes a record or changes a state, so that it is done once, however many presses
 * it takes: what isn't refused is looked for, and only what isn't there is sent again. The wrapped
 * call is used like the one it wraps; after a loss it resolves with what `answer` makes of the row
 * that was found.
 */
export function makeOnce<Sent extends unknown[], Answer, Row>(
  name: string,
  send: (...sent: Sent) => Promise<Answer>,
  trace: Trace<Sent, Row, Answer>,
  isMovement = false,
) {
  const markOf = trace.mark ?? typeAndId
  const called = (sent: unknown[]) => trace.called(...(sent as Sent))
  const rowsFor = (sent: unknown[]) => trace.rows(...(sent as Sent))
  const isLike = (row: Row, sent: unknown[]) =>
    unreported(async () => trace.isLike(row, ...(sent as Sent)))

  const recall = (key: string) => open.get(key) ?? (isMovement ? onDeviceAs(key).read() : undefined)
  function remember(key: string, request: Open) {
    open.set(key, request)
    if (isMovement) onDeviceAs(key).write({ ...request, visit: undefined })
  }
  function forget(key: string) {
    open.delete(key)
    if (isMovement) onDeviceAs(key).write(undefined)
  }

  /** Nothing where the list doesn't come: who may do it needn't be allowed to read it. */
  async function marksBefore(sent: Sent): Promise<readonly Mark[] | undefined> {
    if (trace.shown) return trace.shown(...sent).map(typeAndId)
    const marks = look(() => rowsFor(sent)).then(
      (rows) => rows.map(markOf),
      (failure) => {
        if (isUnheard(failure)) throw failure
        return undefined
      },
    )
    const isHere = marks.then(
      () => true,
      () => false,
    )
    if (await Promise.race([isHere, wait(brief)])) return marks
    // Sent without a line, it would be taken for something that may have been done.
    const unread = isOnLine().then((isOn) => (isOn ? undefined : marks))
    return Promise.any([marks, unread]).catch(() => marks)
  }

  /** The row that a request has left; "perhaps" when the server doesn't tell whether it has. */
  async function find({ sent, known }: Open): Promise<{ row: Row } | 'perhaps' | undefined> {
    let rows: readonly Row[]
    try {
      rows = await rowsFor(sent)
    } catch (failure) {
      if (isRefusal(failure)) return 'perhaps'
      throw failure
    }
    let isUnsure = false
    for (const row of rows.filter((one) => !known?.includes(markOf(one)))) {
      const isMine = await isLike(row, sent)
      // It may have been there before.
      if (isMine === true && known) return { row }
      isUnsure ||= Boolean(isMine)
    }
    return isUnsure ? 'perhaps' : undefined
  }

  /** For the next press: where the list doesn't come, only the user can tell. */
  function findEarlier(earlier: Open) {
    const isOn = isOnLine()
    return look(() => find(earlier)).catch(async (failure): Promise<'perhaps'> => {
      if (isUnheard(failure) && !(await isOn)) throw failure
      return 'perhaps'
    })
  }

  /** What a deed that was found is answered with; nothing when it is wanted once more. */
  async function settle(key: string, sent: unknown[], found: { row: Row } | 'perhaps') {
    if (found === 'perhaps') {
      const isAgain = await isWantedAgain(called(sent))
      forget(key)
      return isAgain ? undefined : { answer: undefined }
    }
    // Read first: a request that is forgotten would be sent again.
    const answer = await look(() => trace.answer?.(found.row, ...(sent as Sent)))
    forget(key)
    return { answer }
  }

  /** What a press before this one has left; nothing when there is something to send. */
  async function settleEarlier(key: string, earlier: Open, sent: Sent) {
    const isOfOtherPage = !open.has(key)
    let found = await findEarlier(earlier)
    const age = Math.max(0, serverNow() - earlier.sentAt)
    // Whoever reloads a page leaves the server at work.
    if (!found && isOfOtherPage && age < longest) {
      const text = useMessages().t('looksWhetherDone')
      notify.info(text, longest)
      found = await lookFor(() => find(earlier), longest - age)
      notify.takeBack(text)
    }
    if (!found) return undefined
    const isOld = age > samePress && (!keyOf(sent) || keyOf(sent) !== keyOf(earlier.sent))
    const isSame = !isOld && isEqual(earlier.sent, sent)
    const isGivenUp = isOld || (!isSame && earlier.visit !== pageVisit())
    if (isGivenUp && !isMovement) return forget(key)
    if (found === 'perhaps' || isSame) {
      const done = await settle(key, earlier.sent, found)
      // The no was to what the question named: another deed isn't done by it, and stays as typed.
      if (done && called(earlier.sent) !== called(sent)) throw new ApplicationError('not sent')
      return done
    }
    forget(key)
    notify.info(useMessages().t('doneBefore', { name: called(earlier.sent) }), 10 * second)
    throw new DoneBefore(found.row)
  }

  /** Called for each press that is done. */
  const counts = new Set<(key: string, sent: Sent) => void>()

  /**
   * Nobody can prevent that the server gets to an earlier request after all, nor that a browser sends
   * again by itself what broke off before the answer's first byte.
   */
  async function nameTwins(key: string, { sent: before, known }: Open, sent: Sent) {
    if (!known || trace.triesPassword) return
    let done = 1
    // By name: what is sent may tell, too, when its form was opened.
    const name = called(before)
    const names = [name, called(sent)]
    const count = (place: string, other: Sent) => {
      if (place === key && names.includes(called(other))) done++
    }
    counts.add(count)
    await wait(late)
    await running.get(key)?.catch(() => {})
    const rows = await look(() => uncounted(() => rowsFor(before))).catch(() => [])
    counts.delete(count)
    const fresh = rows.filter((row) => !known.includes(markOf(row)))
    const isLikeIn = (row: Row, one: unknown[]) => uncounted(() => isLike(row, one))
    const likes = await Promise.all(
      fresh.map(async (row) => (await isLikeIn(row, before)) || isLikeIn(row, sent)),
    )
    // A record that can't be compared, such as a picture, may be another one that was wanted, too.
    const twins = likes.filter((like) => like === true || (like && isMovement))
    if (twins.length <= done) return
    useLastingNotices().tell(useMessages().t('doneTwice', { name }))
  }

  async function run(key: string, sent: Sent): Promise<Answer | undefined> {
    const earlier = recall(key)
    const before = earlier && (await settleEarlier(key, earlier, sent))
    if (before) return before.answer
    // Only what wasn't found may still come late.
    const missed = recall(key) && earlier
    const request = {
      sent,
      known: await marksBefore(sent),
      sentAt: serverNow(),
      visit: pageVisit(),
    }
    remember(key, request)
    const wasSentAgain = watchSending(second)
    try {
      const end = await sure(
        async () => ({ answer: await send(...sent) }),
        () => find(request),
        trace.triesPassword,
      )
      const isAnswered = end !== 'perhaps' && !('row' in end)
      const done = isAnswered ? end : await settle(key, sent, end)
      if (!done) return run(key, sent)
      forget(key)
      for (const count of counts) count(key, sent)
      const doubtful = missed ?? (isAnswered && wasSentAgain() ? request : undefined)
      if (doubtful) void nameTwins(key, doubtful, sent)
      return done.answer
    } catch (failure) {
      if (isRefusal(failure)) forget(key)
      throw failure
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

/** The same for what moves money or goods: it is remembered over a reload and a sign-out, too. */
export const moveOnce = <Sent extends unknown[], Answer, Row>(
  name: string,
  send: (...sent: Sent) => Promise<Answer>,
  trace: Trace<Sent, Row, Answer>,
) => makeOnce(name, send, trace, true)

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
    const attempt = () =>
      remove(...sent).then(
        () => true,
        (failure) => (isRefusal(failure) ? failure : Promise.reject(failure)),
      )
    const end = await sure(attempt, attempt).catch((failure) => failure)
    if (end === true || (isRefusal(end) && end.status === 404)) return
    tellFailure(end)
    throw end
  }
}
