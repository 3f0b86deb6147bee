import { logged } from '@/core/errors'
import { apiPath } from '@/core/http/apiPath'
import { HttpFailure } from '@/core/http/exchange'
import { http, type CallOptions } from '@/core/http/http'
import { makeQueue } from './queue'
import type { TerminalUpdate } from './snapshot'

export type Visit = ReturnType<typeof startVisit>

/** For which visit each answer was asked, and after how many of its deeds. */
const asked = new WeakMap<object, { visit: object; deeds: number }>()

/**
 * The terminal at work in one cafe. Its requests go out one after the other: answered in another
 * order, an older picture would hide what was sold last. What was pressed here is done here, also
 * when another cafe has been opened since.
 */
export function startVisit(cafeId: number) {
  const terminal = apiPath`/api/cafe/${cafeId}/terminal`
  const queue = makeQueue()
  let deeds = 0
  let taken = 0
  let picture: TerminalUpdate | undefined
  let interrupt = () => {}

  async function ask<T extends TerminalUpdate>(request: () => Promise<T>): Promise<T> {
    const before = deeds
    const answer = await logged(request)()
    asked.set(answer, { visit, deeds: before })
    if (before === deeds) picture = answer
    return answer
  }

  async function rest(): Promise<void> {
    if (!queue.isIdle()) await queue.add(async () => {})
  }

  const visit = {
    queue,
    /** Until all that was pressed before has been done. */
    rest,
    /** The floor as the server has described it last. */
    picture: () => picture ?? { sales: [] },
    /**
     * Asks for the floor in one's turn. When another cafe opens, readings are dropped and never
     * end: this one fails then, and is taken again.
     */
    see: (options?: CallOptions) =>
      ask(
        () =>
          new Promise<TerminalUpdate>((resolve, reject) => {
            interrupt = () => reject(new HttpFailure(''))
            http.get<TerminalUpdate>(`${terminal}/receipts`, options).then(resolve, reject)
          }),
      ),
    /** Changes the floor in one's turn. */
    post(path: string, body: object, options?: CallOptions) {
      deeds++
      return ask(() => http.post<TerminalUpdate>(`${terminal}/${path}`, body, options))
    },
    /**
     * Asks beside the queue: no deed waits for a look. Nothing comes of one that a deed has
     * overtaken, since the deed's answer shows more.
     */
    async look<T extends TerminalUpdate>(path: string, options?: CallOptions) {
      await rest()
      const before = deeds
      const answer = await ask(() => http.get<T>(terminal + path, options))
      if (before === deeds) return answer
      await rest()
      return undefined
    },
    /** Another cafe opens: what waits for more of its kind goes out now. */
    leave() {
      rest().catch(() => {})
      interrupt()
    },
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
