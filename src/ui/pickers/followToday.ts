import { useEventListener } from '@vueuse/core'
import { watch, type Ref } from 'vue'
import { isFormHeld } from '@/core/router/leaving'
import type { Period } from '@/core/router/periodFromQuery'
import { keepAtEnd } from '@/core/router/trail'
import { today } from './calendar'
import { periodOf, type PeriodMode } from './period'

type Shown = Period & { periodMode?: PeriodMode }

/** A week chosen on its Sunday doesn't go on to Monday. A period from an address has no mode. */
const endsWithCalendar = ({ from, to, periodMode }: Shown) =>
  (['week', 'month', 'year'] as const).some((mode) => {
    const whole = periodOf(mode)
    return periodMode ? periodMode === mode : whole?.from === from && whole.to === to
  })

/**
 * A period up to "today" goes on to the new day when somebody comes back to its page on another one, but
 * not under a form. Returns what looks at once, for a page whose form is done.
 */
export function followToday<T extends Shown>(
  shown: Readonly<Ref<T>>,
  apply: (period: T) => unknown,
): () => void {
  const isUpToToday = () =>
    shown.value.to === today() && shown.value.from !== today() && !endsWithCalendar(shown.value)
  let wasUpToToday: boolean = keepAtEnd('up to today', () => wasUpToToday) || isUpToToday()
  watch(
    [() => shown.value.from, () => shown.value.to, () => shown.value.periodMode],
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
