import { ref } from 'vue'
import { useRouter, type RouteLocationRaw } from 'vue-router'
import { notify } from '@/core/device/notify'
import { HttpFailure } from '@/core/http/exchange'
import { unreported } from '@/core/http/http'
import { DoneBefore } from '@/core/once'
import { useIsHere } from '@/core/router/leaving'
import { useBusy } from '@/ui/form/useBusy'

/**
 * Runs a form's request, once at a time, and opens the page that it resolves with. A failure leaves
 * the form as it is, which then says why.
 */
export function useSending<A extends unknown[]>(
  work: (...args: A) => Promise<RouteLocationRaw | undefined>,
) {
  const router = useRouter()
  const { isBusy, guarded } = useBusy()
  const isHere = useIsHere()
  const refusal = ref('')

  const send = guarded(async (...args: A) => {
    refusal.value = ''
    try {
      const next = await unreported(() => work(...args))
      if (next && isHere()) await router.push(next)
    } catch (failure) {
      if (failure instanceof DoneBefore) return
      if (!(failure instanceof HttpFailure)) throw failure
      // A notice in the corner, or behind a phone's keyboard, would be overlooked.
      notify.takeBack(failure.message)
      refusal.value = failure.message
    }
  })
  return { isBusy, refusal, send }
}
