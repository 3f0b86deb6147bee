import { ref } from 'vue'
import { notify } from '@/core/device/notify'
import { HttpFailure } from '@/core/http/exchange'

/** No word on what was asked: a gateway can't reach its server, or the sign-in is being renewed. */
const passingStatuses = [401, 502, 503, 504]

/** The server wasn't reached, or its answer wasn't: it may have done it all the same. */
export const isLost = (failure: unknown) =>
  failure instanceof HttpFailure && (!failure.status || passingStatuses.includes(failure.status))

interface Options {
  /** Done as soon as there is a connection; what doesn't last fails without one. */
  lasts?: boolean
  /** Somebody else waits behind it. */
  hurry?: () => void
  /** It has failed before its turn came. */
  giveUp?: () => void
}

interface Turn extends Options {
  take: () => Promise<void>
  fail: (failure: unknown) => void
}

const retryAfter = 2000

/** One thing after the other, in the order of the presses: nothing overtakes what has to wait. */
export function makeQueue() {
  let turns: Turn[] = []
  let deeds = 0
  let isRunning = false
  let isStopped = false
  let retry: ReturnType<typeof setTimeout> | undefined
  /** How often in a row the line has failed. */
  const failures = ref(0)

  async function run(): Promise<void> {
    if (isRunning) return
    clearTimeout(retry)
    isRunning = true
    try {
      for (; turns[0]; turns.shift()) {
        await turns[0].take()
        failures.value = 0
      }
    } catch (failure) {
      failures.value++
      retry = setTimeout(run, retryAfter)
      const given = turns.filter((turn) => !turn.lasts)
      turns = turns.filter((turn) => turn.lasts)
      if (given.length) notify.danger((failure as Error).message)
      for (const turn of given) {
        turn.giveUp?.()
        turn.fail(failure)
      }
    } finally {
      isRunning = false
    }
  }

  function makeTurn<T>(work: () => Promise<T>, options: Options, place: (turn: Turn) => void) {
    return new Promise<T>((resolve, reject) => {
      const take = () =>
        work().then(resolve, (failure) => {
          if (options.lasts && isLost(failure)) throw failure
          reject(failure)
        })
      if (!isStopped) place({ ...options, take, fail: reject })
    })
  }

  return {
    add<T>(work: () => Promise<T>, options: Options = {}): Promise<T> {
      for (const turn of turns) turn.hurry?.()
      if (!options.lasts) deeds++
      const outcome = makeTurn(work, options, (turn) => turns.push(turn))
      void run()
      return outcome
    },
    /** Comes right after the one that is being done. */
    addNext: <T>(work: () => Promise<T>) =>
      makeTurn(work, { lasts: true }, (turn) => turns.splice(1, 0, turn)),
    /** How many that don't last have been added so far. */
    deeds: () => deeds,
    isIdle: () => !turns.length,
    /** There is no line, and not just for a moment. */
    isStuck: () => failures.value > 1,
    run: () => void run(),
    /** Whoever has pressed is gone: nothing more is done, and nobody hears of it. */
    stop() {
      isStopped = true
      turns = []
      clearTimeout(retry)
    },
  }
}
