import { promiseTimeout } from '@vueuse/core'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { serverNow } from '@/core/http/serverClock'
import { newestOf } from './presses'
import { isLost } from './queue'
import type { makeSaleNotices } from './saleNotices'
import type { TerminalUpdate } from './snapshot'
import type { Unanswered } from './unsold'
import type { Visit } from './visit'

/** Something pressed that waits for its connection, and is done once, however often it is sent. */
export interface LastingDeed {
  path: string
  body: () => object
  /** The last request, as long as nobody knows whether it was carried out. */
  unanswered?: Unanswered
  /** The floor hadn't got it after a lost answer: it was sent again. */
  wasMissed?: boolean
  /** Why it isn't sent again. */
  refusal?: HttpFailure
  /** `unanswered` has changed: what stays on the device has to know. */
  keep: () => void
  take: (picture: TerminalUpdate) => void
  /** Whether the floor leaves nothing to be sent; takes in what it shows of the deed. */
  isDoneIn: (picture: TerminalUpdate, asked: Unanswered) => boolean
  /** Nobody sends it any more: it leaves the picture, and the cashier is told. */
  giveUp: (failure: HttpFailure) => void
}

/** No progress bar, and notices of its own; a page that is left takes nothing back. */
export const quietly = { counted: false, silent: true, keepalive: true }

/** How long a server may be at a request, in ms. Sent again before its end it would be done twice. */
const patience = 30_000
/** An answer that comes late is still better than none: only it tells whose a piece is. */
const answerWithin = 25_000
const lookAgainAfter = 5000
/** What a cut line has let through shows by then. */
const afterCut = 2000

const isSlow = (failure: HttpFailure) => failure.hasTimedOut || failure.status === 504

/** What is known of a request while it is on its way. */
export function requestNow(here: Visit): Unanswered {
  const sentAt = serverNow()
  return { sentAt, until: sentAt + patience, newest: newestOf(here.picture()) }
}

/** A deed's turn in the queue. It fails without a connection, too: the queue takes it again then. */
export async function takeTurn(
  deed: LastingDeed,
  here: Visit,
  notices: ReturnType<typeof makeSaleNotices>,
): Promise<void> {
  try {
    await carryOut(deed, here)
    notices.goingOn()
  } catch (failure) {
    if (isLost(failure)) {
      notices.waiting()
      // Other windows see that this one is still at it.
      deed.keep()
    } else if (!here.isOver()) {
      // After a sign-out it stays on the device, for whoever has pressed.
      deed.giveUp(failure as HttpFailure)
    }
    throw failure
  }
}

/** Sends it, but for what the floor shows already. Fails when it is refused, and when it has to wait. */
async function carryOut(deed: LastingDeed, here: Visit): Promise<void> {
  if (deed.unanswered && (await wasDone(deed, here))) return
  if (deed.refusal) throw deed.refusal
  const body = deed.body()
  // Without a network nothing leaves the device, so that nothing has to be looked for.
  const isCutOff = globalThis.navigator?.onLine === false
  const mark = (unanswered?: Unanswered) => {
    deed.unanswered = unanswered
    deed.keep()
  }
  const request = requestNow(here)
  mark(request)
  try {
    const picture = await here.post(deed.path, body, { ...quietly, timeout: answerWithin })
    mark()
    deed.take(picture)
  } catch (failure) {
    if (!(failure instanceof HttpFailure)) throw failure
    mark(leftOpen(request, failure, isCutOff))
    if (isRefusal(failure) || isLost(failure)) throw failure
    // A server in trouble may have done it all the same.
    deed.refusal = failure
    await carryOut(deed, here)
  }
}

/** What may have been done all the same; nothing after a refusal. */
function leftOpen(
  request: Unanswered,
  failure: HttpFailure,
  isCutOff: boolean,
): Unanswered | undefined {
  if (isRefusal(failure) || (isCutOff && !failure.status)) return undefined
  if (isSlow(failure)) return { ...request, isLost: true }
  return { ...request, until: serverNow() + (isLost(failure) ? afterCut : 0), isLost: true }
}

/** Looks at the floor for as long as the server may still be at the last request. */
async function wasDone(deed: LastingDeed, here: Visit): Promise<boolean> {
  // Where the device's clock has been set meanwhile, the moments of the request mean nothing.
  for (let waited = 0; ; waited += lookAgainAfter) {
    const asked = deed.unanswered!
    if (deed.isDoneIn(await look(here), asked)) return true
    const rest = Math.min(asked.until - serverNow(), patience - waited)
    if (rest <= 0) break
    await promiseTimeout(Math.min(rest, lookAgainAfter))
  }
  deed.unanswered = undefined
  deed.wasMissed = true
  return false
}

/** Whatever keeps the server from showing the floor, it will pass. */
const look = (here: Visit) =>
  here.see(quietly).catch((failure: unknown) => {
    throw isRefusal(failure) ? failure : new HttpFailure((failure as Error).message)
  })
