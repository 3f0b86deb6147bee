import { useIntervalFn } from '@vueuse/core'
import { useTerminalStore } from '@/domain/terminal/store'

/** Keeps a floor true that is only looked at: what other tills do comes with no answer here. */
export function useOtherTills(): void {
  const terminal = useTerminalStore()
  useIntervalFn(() => {
    if (!document.hidden) terminal.followReceipts().catch(() => {})
  }, 20_000)
}
