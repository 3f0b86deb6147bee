import { useEventListener, useIdle, useIntervalFn } from '@vueuse/core'
import { watch } from 'vue'
import { useTerminalStore } from '@/domain/terminal/store'

/** Keeps a floor true that is only looked at: what other tills do comes with no answer here. */
export function useOtherTills(): void {
  const terminal = useTerminalStore()
  const { idle } = useIdle(60_000)
  let isSpared = false

  const look = () => void terminal.followReceipts().catch(() => {})
  useIntervalFn(() => {
    // Each look brings the whole floor: where nobody is at work, half of them do.
    isSpared = idle.value && !isSpared
    if (!document.hidden && !isSpared) look()
  }, 20_000)
  watch(idle, (isIdle) => isIdle || look())
  useEventListener(document, 'visibilitychange', () => document.hidden || look())
}
