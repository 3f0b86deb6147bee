import { promiseTimeout } from '@vueuse/core'
import { ApplicationError } from '@/core/errors'
import { HttpFailure, isRefusal } from '@/core/http/exchange'
import { watchSending } from '@/core/http/sentAgain'
import { serverNow } from '@/core/http/serverClock'
import { useMessages } from '@/core/i18n/messages'
import { floorMessages } from '../messages'
import { newestOf } from './presses'
import { isLost } from './queue'
import type { TerminalUpdate } from '../snapshot'
import type { Unanswered } from './unsold'
import type { Visit } from './visit'

/** Something pressed that waits for its connection, and is done once, however often it is sent. */
export interface LastingDeed {
  path: string
  body: () => object
  /** By the server's clock. */
  pressedAt: number
  /** The last request, as long as nobody knows whether it was carried out. */
  unanswered?: Unanswered
  /**
   * The server is done with that request by then, as far as this page has seen it fail. The next page
   * isn't told: one that is being left sees its requests fail, too.
   */
  until?: number
  /** The floor hadn't got it after a lost answer, or its connection broke: it was sent again. */
  wasMissed?: boolean
  /** The last request was refused by a page, perhaps of a strange network. */
  wasForeign?: boolean
  /** Why it isn't sent again. */
  refusal?: HttpFailure
  /** `unanswered` has changed: what stays on the device has to know. */
  keep: () => void
  take: (picture: TerminalUpdate) => void
  /** Whether the floor leaves nothing to be sent; takes in what it shows of the deed. */
  isDoneIn: (picture: TerminalUpdate, until: number) => boolean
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
/** What has waited longer may be of a shift that is over, and others sit at its table. */
const sameEvening = 30 * 60_000

const isSlow = (failure: HttpFailure) => failure.hasTimedOut || failure.status === 504

/** What is known of a request while it is on its way. */
export const requestNow = (here: Visit): Unanswered => ({
  sentAt: serverNow(),
  newest: newestOf(here.picture()),
  guests: here.picture().customers.map(({ uid }) => uid!),
})

/** A deed's turn in the queue. It fails without a connection, too: the queue takes it again then. */
export async function takeTurn(deed: LastingDeed, here: Visit): Promise<void> {
  try {
    await carryOut(deed, here)
  } catch (failure) {
    // Other windows see that this one is still at it.
    if (isLost(failure)) deed.keep()
    // After a sign-out it stays on the device, for whoever has pressed.
    else if (!here.isOver()) deed.giveUp(failure as HttpFailure)
    throw failure
  }
}

/** The floor may show it already, and another shift may have begun; else it is sent. */
async function carryOut(deed: LastingDeed, here: Visit): Promise<void> {
  if (deed.unanswered && (await wasDone(deed, here))) return
  if (deed.refusal) throw deed.refusal
  if (await isTooLate(deed, here)) {
    throw new ApplicationError(useMessages(floorMessages).t('tooLateToSell'))
  }
  await send(deed, here)
}

async function send(deed: LastingDeed, here: Visit): Promise<void> {
  const body = deed.body()
  // Without a network nothing leaves the device, so that nothing has to be looked for.
  const isCutOff = globalThis.navigator?.onLine === false
  Object.assign(deed, { unanswered: requestNow(here), until: undefined })
  deed.keep()
  const wasSentAgain = watchSending(lookAgainAfter)
  try {
    deed.take(await here.post(deed.path, body, { ...quietly, timeout: answerWithin }))
    deed.wasMissed ||= wasSentAgain()
  } catch (failure) {
    if (!(failure instanceof HttpFailure)) throw failure
    // The floor was read after the first such page: the network is ours, and it refuses the request.
    const isForeign = failure.pageStatus !== undefined
    const isOurs = isForeign && deed.wasForeign && deed.wasMissed
    deed.wasForeign = isForeign
    if (isOurs) {
      deed.unanswered = undefined
      throw new ApplicationError('')
    }
    if (!isSlow(failure)) deed.until = serverNow() + (isLost(failure) ? afterCut : 0)
    if (isRefusal(failure) || (isCutOff && !failure.status)) deed.unanswered = undefined
    if (isRefusal(failure) || isLost(failure)) throw failure
    // A server in trouble may have done it all the same.
    deed.refusal = failure
    await carryOut(deed, here)
  }
}

/** Looks at the floor for as long as the server may still be at the last request. */
async function wasDone(deed: LastingDeed, here: Visit): Promise<boolean> {
  const until = deed.until ?? deed.unanswered!.sentAt + patience
  // Where the device's clock has been set meanwhile, the moments of the request mean nothing.
  for (let waited = 0; ; waited += lookAgainAfter) {
    if (deed.isDoneIn(await patiently(here.see(quietly)), until)) return true
    const rest = Math.min(until - serverNow(), patience - waited)
    if (rest <= 0) break
    await promiseTimeout(Math.min(rest, lookAgainAfter))
  }
  deed.unanswered = undefined
  deed.wasMissed = true
  return false
}

const isTooLate = async ({ pressedAt }: LastingDeed, here: Visit) =>
  serverNow() - pressedAt > sameEvening && pressedAt < (await patiently(here.shiftStart()))

/** Whatever keeps the server from answering, it will pass. */
const patiently = <T>(reading: Promise<T>) =>
  reading.catch((failure: unknown): never => {
    throw isRefusal(failure) ? failure : new HttpFailure((failure as Error).message)
  })
