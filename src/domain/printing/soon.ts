import { timedOut } from '@/core/http/exchange'

/** A device that is there answers at once: nobody waits long for one that isn't. */
export function soon<T>(answer: Promise<T>, limit = 5000): Promise<T> {
  let waiting: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_, reject) => {
    waiting = setTimeout(() => reject(timedOut()), limit)
  })
  return Promise.race([answer, late]).finally(() => clearTimeout(waiting))
}
