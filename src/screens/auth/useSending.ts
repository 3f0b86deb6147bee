import { onScopeDispose } from 'vue'
import { useRouter, type RouteLocationRaw } from 'vue-router'
import { HttpFailure } from '@/core/http/exchange'
import { useBusy } from '@/ui/form/useBusy'

/**
 * Runs a form's request, once at a time, and opens the page that it resolves with. A refusal, which
 * the request layer has reported, leaves the form as it is.
 */
export function useSending<A extends unknown[]>(
  work: (...args: A) => Promise<RouteLocationRaw | undefined>,
) {
  const router = useRouter()
  const { isBusy, guarded } = useBusy()
  let hasLeft = false
  onScopeDispose(() => (hasLeft = true))

  const send = guarded(async (...args: A) => {
    try {
      const next = await work(...args)
      if (next && !hasLeft) await router.push(next)
    } catch (failure) {
      if (!(failure instanceof HttpFailure)) throw failure
    }
  })
  return { isBusy, send }
}
