import { localClock } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import { halfDay } from './bookings/bookings'

/** "17:40"; with its date where that was another evening: a table may be open since yesterday. */
export function sinceText(moment: number): string {
  if (Number.isNaN(moment)) return ''
  return localClock(moment).format(serverNow() - moment > halfDay ? 'DD.MM HH:mm' : 'HH:mm')
}
