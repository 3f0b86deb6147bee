import { useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, watch, type Ref } from 'vue'
import { useTerminalStore } from '@/domain/terminal/store'

/** Brings what was just sold into sight, and leaves it marked for a moment. */
export function usePressedLine(list: Readonly<Ref<HTMLElement | null>>): void {
  const store = useTerminalStore()
  const { start } = useTimeoutFn(() => (store.pressedLine = undefined), 1000, { immediate: false })
  watch(
    () => store.pressedLine,
    (line) => {
      if (!line) return
      // On a long receipt it would lie below the fold.
      list.value?.querySelector(`[data-id="${line._id}"]`)?.scrollIntoView({ block: 'nearest' })
      start()
    },
    { flush: 'post' },
  )
  onScopeDispose(() => {
    // With the page its timer ends, and the line would stay marked.
    store.pressedLine = undefined
    // Nobody adds more to these lines here.
    store.settleSales().catch(() => {})
  })
}
