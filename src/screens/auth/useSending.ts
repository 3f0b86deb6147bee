import { useRouter, type RouteLocationRaw } from 'vue-router'
import { HttpFailure } from '@/core/http/exchange'
import { DoneBefore } from '@/core/once'
import { useIsHere } from '@/core/router/leaving'
import { useBusy } from '@/ui/form/useBusy'

/**
 * Runs a form's request, once at a time, and opens the page that it resolves with. A failure, which
 * a notice tells, leaves the form as it is.
 */
export function useSending<A extends unknown[]>(
  work: (...args: A) => Promise<RouteLocationRaw | undefined>,
) {
  const router = useRouter()
  const { isBusy, guarded } = useBusy()
  const isHere = useIsHere()

  const send = guarded(async (...args: A) => {
    try {
      const next = await work(...args)
      if (next && isHere()) await router.push(next)
    } catch (failure) {
      if (!(failure instanceof HttpFailure || failure instanceof DoneBefore)) throw failure
    }
  })
  return { isBusy, send }
}
