import { localClock, serverDay } from '@/core/format/utc'
import { dayText, type DayLimit } from './calendar'

/** How a period was chosen; the order is that of the list. */
export const periodModes = ['manual', 'all', 'week', 'month', '4-weeks', 'year'] as const
export type PeriodMode = (typeof periodModes)[number]

/** Two whole days, both included; "" is an open end. */
export interface DateRangeValue {
  from: string
  to: string
  periodMode: PeriodMode
}

export function makeDateRange(source?: Partial<DateRangeValue>): DateRangeValue {
  return { from: '', to: '', periodMode: 'manual', ...source }
}

/** The ends that a mode sets, as far as the limits allow; none for "manual". */
export function periodOf(
  mode: PeriodMode,
  minDate?: DayLimit,
  maxDate?: DayLimit,
): { from: string; to: string } | undefined {
  const period = wholePeriod(mode)
  if (!period?.from) return period
  const [min, max] = [dayText(minDate), dayText(maxDate)]
  const limited = (day: string) => (min && day < min ? min : max && day > max ? max : day)
  return { from: limited(period.from), to: limited(period.to) }
}

function wholePeriod(mode: PeriodMode): { from: string; to: string } | undefined {
  const now = localClock()
  switch (mode) {
    case 'manual':
      return undefined
    case 'all':
      return { from: '', to: '' }
    case '4-weeks':
      return { from: now.subtract(28, 'day').format(serverDay), to: now.format(serverDay) }
    default:
      return { from: now.startOf(mode).format(serverDay), to: now.endOf(mode).format(serverDay) }
  }
}
