import { useIntervalFn } from '@vueuse/core'
import { ref, type Ref } from 'vue'

/** How far the server's clock is ahead of this machine's, in milliseconds. */
let lead = 0

/** The present moment at the server, where all times come from: a till's clock may be hours off. */
export const serverNow = () => Date.now() + lead

/** The same as a value that goes on. */
export function useServerNow(interval = 1000): Readonly<Ref<number>> {
  const now = ref(serverNow())
  useIntervalFn(() => (now.value = serverNow()), interval)
  return now
}

/**
 * How far `serverNow` may be off the server's own times, in milliseconds: `readClock` lets ten seconds
 * pass, and both are read from whole seconds.
 */
export const clockError = 12_000

/** Every answer tells it, but for those of another host that keeps the header to itself. */
export function readClock(headers: Headers): void {
  const moment = Date.parse(headers.get('date') ?? '')
  // It comes in whole seconds, and late on a slow line.
  if (moment && Math.abs(moment - serverNow()) > 10_000) lead = moment - Date.now()
}
