import { useEventListener } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { isFormHeld } from '@/core/router/leaving'
import type { Period } from '@/core/router/periodFromQuery'
import { keepAtEnd } from '@/core/router/trail'
import { today } from './calendar'
import type { PeriodMode } from './period'

/** These end with the calendar: a week chosen on its Sunday doesn't go on to Monday. */
const calendarModes: (PeriodMode | undefined)[] = ['week', 'month', 'year']

/**
 * A period up to "today" goes on to the new day when somebody comes back to its page on another one, but
 * not under a form. Returns what looks at once, for a page whose form is done.
 */
export function followToday<T extends Period & { periodMode?: PeriodMode }>(
  shown: Readonly<Ref<T>>,
  apply: (period: T) => unknown,
): () => void {
  const isUpToToday = () =>
    shown.value.to === today() && !calendarModes.includes(shown.value.periodMode)
  let wasUpToToday: boolean = keepAtEnd('up to today', () => wasUpToToday) || isUpToToday()
  watch(
    [() => shown.value.to, () => shown.value.periodMode],
    () => void (wasUpToToday = isUpToToday()),
    { flush: 'sync' },
  )

  function goOn() {
    if (!wasUpToToday || shown.value.to === today() || isFormHeld()) return
    apply({ ...shown.value, to: today() })
  }
  goOn()
  useEventListener(window, 'focus', goOn)
  return goOn
}
