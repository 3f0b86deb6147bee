import { useNow } from '@vueuse/core'
import { computed } from 'vue'
import { momentOf, utcToLocal } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import { usePermissions } from '@/core/session/permissions'
import { useTerminalStore } from '@/domain/terminal/store'
import { bookingsMessages } from './messages'

/** So far ahead a time of day needs no date. */
const halfDay = 12 * 60 * 60_000

/** For whom each tile is booked next, by the tile's id. */
export function useNextBookings() {
  const { t } = useMessages(bookingsMessages)
  const { can } = usePermissions()
  const terminal = useTerminalStore()
  const now = useNow({ interval: 60_000 })

  return computed(() => {
    const next = new Map<number, string>()
    if (!can('terminal_booking_view')) return next
    const present = now.value.getTime()
    // They come in the order of their times.
    for (const { tileId, reservationDate, endDate, name } of terminal.departmentBooking) {
      if (!tileId || next.has(tileId)) continue
      if (momentOf(endDate) <= present || momentOf(reservationDate) > present + halfDay) continue
      next.set(tileId, t('booked', { time: utcToLocal(reservationDate, 'HH:mm'), name }))
    }
    return next
  })
}
