/**
 * Requests that go out one after the other, each when the one before has ended, whether it
 * succeeded or failed.
 */
export function makeTurns() {
  const ends = new Set<() => void>()
  let before = Promise.resolve()

  return {
    take<T>(send: () => Promise<T>): Promise<T> {
      const mine = before.then(send)
      before = new Promise((resolve) => {
        const end = () => {
          ends.delete(end)
          resolve()
        }
        ends.add(end)
        mine.then(end, end)
      })
      return mine
    },
    /** Waits no longer for what is under way: a read that was dropped never ends. */
    release: () => ends.forEach((end) => end()),
  }
}
