import { dateFormat } from '@/core/format/utc'
import { sameValue } from '@/core/values'
import { tileTitle } from '@/domain/departments/departments'
import type { Booking } from '@/domain/terminal/bookings'
import { useTerminalStore } from '@/domain/terminal/store'
import { makeTile } from '@/domain/terminal/tiles'
import { clockOf, dayOf } from './bookingTimes'

export function bookedTile({ tileId }: Pick<Booking, 'tileId'>): string | undefined {
  const department = useTerminalStore().departmentOfTile(tileId ?? 0)
  const tile = department?.tiles.find(({ id }) => sameValue(id, tileId))
  return tile && tileTitle(makeTile(tile))
}

/** "05.03.2027; 19:00 - 21:00" */
export function bookedTime({ reservationDate, beginDate, endDate }: Booking): string {
  const day = dateFormat(dayOf(reservationDate), 'DD.MM.YYYY')
  return `${day}; ${clockOf(beginDate)} - ${clockOf(endDate)}`
}

export const placeAndTime = (booking: Booking) =>
  [bookedTime(booking), bookedTile(booking)].filter(Boolean).join('; ')
