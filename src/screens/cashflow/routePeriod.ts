import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { dateFormat, serverDay } from '@/core/format/utc'

/** A day as the address names it: the same in every zone. */
export const dayText = (day: unknown) => dateFormat(String(day), 'DD.MM.YYYY', { isLocal: true })

/** The period of a drill-down, as it is sent and as it is read. */
export function routePeriod({ params }: RouteLocationNormalizedLoaded) {
  // An old link may name times.
  const dayOf = (time: unknown) => String(time).slice(0, serverDay.length)
  const period = { from: dayOf(params.from), to: dayOf(params.to) }
  return { period, shown: { from: dayText(period.from), to: dayText(period.to) } }
}
