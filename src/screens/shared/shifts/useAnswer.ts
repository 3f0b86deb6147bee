import { useIntervalFn } from '@vueuse/core'
import { inject, ref, shallowRef, watch, type Ref } from 'vue'
import { latest } from '@/core/http/latest'
import { unreported } from '@/core/http/http'
import { useIsTill } from './useIsTill'

/**
 * A page of one answer. `load` belongs to the `SectionFrame` around what shows the answer: it waits,
 * and offers to try again after a failure. Whoever comes back to the page sees how things stand now,
 * and at the till it follows the shift.
 */
export function useAnswer<T>(ask: () => Promise<T>) {
  const answer = shallowRef<T>()
  const isShown = inject<Ref<boolean>>('isActiveView', ref(true))
  const read = latest(ask, (now) => (answer.value = now))

  /** What is here already stays until the newer answer, and also after a failure. */
  const renew = () => answer.value && unreported(read).catch(console.warn)
  watch(isShown, (now) => void (now && renew()))
  if (useIsTill()) useIntervalFn(() => isShown.value && !document.hidden && renew(), 60_000)

  return { answer, load: async () => void (await read()) }
}
