import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'
import type { PanelScope } from './panel'

/** Puts what is selected, else all that the panel is about, into payment and goes there. */
export function usePrecheck(scope: Readonly<PanelScope>) {
  const store = useTerminalStore()
  const router = useRouter()
  const { isBusy, guarded } = useBusy()
  let isGone = false
  onScopeDispose(() => (isGone = true))

  const precheck = guarded(async () => {
    const { tileId, customerUid } = scope
    await store.precheck({ tileId, customerUid })
    // Who has gone somewhere else meanwhile isn't fetched back.
    if (isGone) return
    const name = tileId ? 'cafe-terminal-precheck-tile' : 'cafe-terminal-precheck-customer'
    await router.replace({ name })
  })

  return { isPrechecking: isBusy, precheck }
}
