import { logged } from '@/core/errors'
import { momentOf } from '@/core/format/utc'
import { apiPath } from '@/core/http/apiPath'
import { HttpFailure } from '@/core/http/exchange'
import { http, type CallOptions } from '@/core/http/http'
import { serverNow } from '@/core/http/serverClock'
import { useUserStore } from '@/core/session/user'
import type { CafeProfile } from '@/domain/cafe/records'
import { getCafeProfile } from '@/domain/cafe/service'
import { makeQueue } from './queue'
import { readPicture, type TerminalShift, type TerminalUpdate } from '../snapshot'
import { shelfIn } from './unsold'

export type Visit = ReturnType<typeof startVisit>

const quietly = { counted: false, silent: true }

/** For which visit each answer was asked, and after how many of its deeds. */
const asked = new WeakMap<object, { visit: object; deeds: number }>()

const isPicture = (answer?: Partial<TerminalUpdate>): answer is TerminalUpdate =>
  answer?.sales !== undefined

/**
 * The terminal at work in one cafe. Its requests go out one after the other: answered in another
 * order, an older picture would hide what was sold last. What was pressed here is done here, also
 * when another cafe has been opened since.
 */
export function startVisit(cafeId: number) {
  const terminal = apiPath`/api/cafe/${cafeId}/terminal`
  /** Who presses here: nothing of it is sold under another name. */
  const userId = useUserStore().user?.userId ?? 0
  const queue = makeQueue()
  let deeds = 0
  let taken = 0
  let isOver = false
  let picture: TerminalUpdate | undefined
  let profile: CafeProfile | undefined
  let profileReadAt = 0
  const interrupts = new Set<() => void>()

  async function ask<T extends TerminalUpdate>(request: () => Promise<T>): Promise<T> {
    // What was pressed before a sign-out doesn't go out under the next name.
    if (isOver) return new Promise(() => {})
    const before = deeds
    const answer = readPicture(await logged(request)())
    asked.set(answer, { visit, deeds: before })
    if (before === deeds) picture = answer
    return answer
  }

  /**
   * When another cafe opens, readings are dropped and never end: these fail then, and are taken
   * again.
   */
  const ending = <T>(reading: Promise<T>) =>
    new Promise<T>((resolve, reject) => {
      const interrupt = () => reject(new HttpFailure(''))
      interrupts.add(interrupt)
      reading.then(resolve, reject).finally(() => interrupts.delete(interrupt))
    })
  const readFloor = (options?: CallOptions) =>
    ending(http.get<TerminalUpdate>(`${terminal}/receipts`, options))

  /** Tells of shifts and settings, as no answer of the floor does; read again once it is older. */
  async function readProfile(age = 60_000): Promise<CafeProfile> {
    if (profile && Math.abs(serverNow() - profileReadAt) < age) return profile
    profile = await ending(getCafeProfile(cafeId, quietly))
    profileReadAt = serverNow()
    return profile
  }

  async function rest(lasts = false): Promise<void> {
    if (!queue.isIdle()) await queue.add(async () => {}, { lasts })
  }

  const visit = {
    cafeId,
    userId,
    queue,
    /** What waits for the server, as it stays on the device. */
    shelf: shelfIn(cafeId, userId),
    /** Until all that was pressed before has been done. */
    rest: () => rest(),
    /** The floor as the server has described it last. */
    picture: () => picture ?? { sales: [], customers: [] },
    /** Asks for the floor in one's turn. */
    see: (options?: CallOptions) => ask(() => readFloor(options)),
    readProfile,
    /** When the cafe's shift has begun: the present one, or the last. */
    async shiftStart(): Promise<number> {
      const { shiftCafe } = (await readProfile()).shift as Partial<TerminalShift>
      return momentOf(shiftCafe?.start)
    },
    /** Changes the floor in one's turn. A success without a picture is one, too. */
    post(path: string, body: object, options?: CallOptions) {
      deeds++
      return ask(async () => {
        const answer = await http.post<Partial<TerminalUpdate>>(
          `${terminal}/${path}`,
          body,
          options,
        )
        return isPicture(answer) ? answer : readFloor(quietly)
      })
    },
    /**
     * Asks beside the queue: no deed waits for a look. Nothing comes of one that a deed has
     * overtaken, since the deed's answer shows more.
     */
    async look<T extends TerminalUpdate>(path: string, options?: CallOptions) {
      // Nobody is told when a look that he hasn't asked for has to wait for the line.
      await rest(options?.silent)
      const before = deeds
      const answer = await ask(() => http.get<T>(terminal + path, options))
      if (before === deeds) return answer
      await rest(options?.silent)
      return undefined
    },
    /** Another cafe opens: what waits for more of its kind goes out now. */
    leave() {
      // After a sign-out nothing does.
      queueMicrotask(() => isOver || rest().catch(() => {}))
      for (const interrupt of interrupts) interrupt()
    },
    /** The sign-in has ended. */
    end() {
      isOver = true
      queue.stop()
    },
    isOver: () => isOver,
    /** Whether an answer belongs here and shows no less than the one taken in last. */
    takes(answer: object): boolean {
      const { visit: origin, deeds: age } = asked.get(answer) ?? { visit, deeds }
      if (origin !== visit || age < taken) return false
      taken = age
      return true
    },
  }
  return visit
}
