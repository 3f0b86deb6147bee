import { useDebounceFn } from '@vueuse/core'
import { onRefusedRight } from '@/core/http/http'
import { serverNow } from '@/core/http/serverClock'
import { useUserStore } from './user'

/** A till runs for weeks, and its people's rights change meanwhile. */
const everyMinutes = 5

/** Reads the user's rights again now and then, on return to the window, and when one is refused. */
export function keepRightsFresh(): void {
  // By the clock: a page's own time stands still while the machine sleeps.
  let lastAt = serverNow()

  function read(afterSeconds: number) {
    const user = useUserStore()
    const isFresh = Math.abs(serverNow() - lastAt) < afterSeconds * 1000
    if (!user.user || document.hidden || isFresh) return
    lastAt = serverNow()
    user.readRights().catch(console.warn)
  }

  setInterval(() => read(everyMinutes * 60 - 1), everyMinutes * 60_000)
  document.addEventListener('visibilitychange', () => read(60))
  window.addEventListener('focus', () => read(60))
  // After the last of several refusals: the rights may have changed since the first one.
  onRefusedRight(useDebounceFn(() => read(0), 1000, { maxWait: 5000 }))
}
