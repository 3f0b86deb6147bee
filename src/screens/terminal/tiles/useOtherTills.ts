import { onScopeDispose } from 'vue'
import { useTerminalStore } from '@/domain/terminal/store'

const pause = 20_000

/** Keeps a floor true that is only looked at: what other tills do comes with no answer here. */
export function useOtherTills(): void {
  const terminal = useTerminalStore()
  let timer = setTimeout(look, pause)
  let isGone = false

  async function look() {
    if (!document.hidden) await terminal.followReceipts().catch(() => {})
    if (!isGone) timer = setTimeout(look, pause)
  }

  onScopeDispose(() => {
    isGone = true
    clearTimeout(timer)
  })
}
