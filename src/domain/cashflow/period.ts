import { localClock, serverDay } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import type { Period } from '@/core/router/periodFromQuery'

/** The last month up to today, in whole days: a time of day would cut its first one. */
export function lastMonth(): Period {
  const today = localClock(serverNow())
  return { from: today.subtract(1, 'month').format(serverDay), to: today.format(serverDay) }
}
