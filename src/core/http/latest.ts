import { getCurrentScope, onScopeDispose } from 'vue'

/**
 * Wraps a load whose answers may come late: `take` gets only the answer to the newest call, and
 * none once the component that loads has gone. Resolves with whether the answer was taken.
 */
export function latest<A extends unknown[], T>(
  load: (...args: A) => Promise<T>,
  take: (answer: T, ...args: A) => void,
) {
  let newest = 0
  /** Whatever is on its way belongs to nobody any more. */
  const drop = () => void newest++
  if (getCurrentScope()) onScopeDispose(drop)

  async function run(...args: A): Promise<boolean> {
    const mine = ++newest
    try {
      const answer = await load(...args)
      if (mine !== newest) return false
      take(answer, ...args)
      return true
    } catch (error) {
      if (mine !== newest) return false
      throw error
    }
  }
  return Object.assign(run, { drop })
}
