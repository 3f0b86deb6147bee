import dayjs from 'dayjs'
import { localToUtc, momentOf, serverDay, serverTime, utcToLocal } from '@/core/format/utc'
import type { Booking, BookingPosition } from '@/domain/terminal/bookings'

/** UTC, as the booking holds them; an emptied field leaves "". */
type Times = Pick<Booking, 'reservationDate' | 'beginDate' | 'endDate'>

const dayLong = 24 * 60 * 60_000

export const dayOf = (time: string) => utcToLocal(time, serverDay)
export const clockOf = (time: string) => utcToLocal(time, 'HH:mm')

const later = (time: string, amount: number, unit: 'day' | 'minute') =>
  dayjs.utc(momentOf(time)).add(amount, unit).format(serverTime)

const dayAfter = (day: string, days: number) => dayjs.utc(day).add(days, 'day').format(serverDay)

/** The first moment after the start at which the cafe's clocks show this: perhaps past midnight. */
function nextAt(start: string, clock: string): string {
  const sameDay = localToUtc(`${dayOf(start)} ${clock}`)
  if (momentOf(sameDay) > momentOf(start)) return sameDay
  return localToUtc(`${dayAfter(dayOf(start), 1)} ${clock}`)
}

/** The same times of day on another date. */
export function movedTo(day: string, { reservationDate, beginDate, endDate }: Times): Times {
  const start = localToUtc(`${day} ${clockOf(reservationDate)}`)
  const nights = dayjs.utc(dayOf(endDate)).diff(dayOf(reservationDate), 'day')
  return {
    reservationDate: start,
    beginDate: beginDate && start,
    endDate: endDate && localToUtc(`${dayAfter(day, nights)} ${clockOf(endDate)}`),
  }
}

export function startingAt(clock: string, times: Times): Times {
  if (!clock) return { ...times, beginDate: '' }
  const { reservationDate, endDate } = times
  const start = localToUtc(`${dayOf(reservationDate)} ${clock}`)
  // A room that is taken for days keeps its last one.
  const isForDays = momentOf(endDate) - momentOf(reservationDate) >= dayLong
  const keepsEnd = isForDays && momentOf(endDate) > momentOf(start)
  return {
    reservationDate: start,
    beginDate: start,
    endDate: endDate && !keepsEnd ? nextAt(start, clockOf(endDate)) : endDate,
  }
}

export const endingAt = (clock: string, times: Times): Times => ({
  ...times,
  endDate: clock && nextAt(times.reservationDate, clock),
})

const minutesIn: Record<string, number> = { hour: 60, day: 24 * 60 }

/** How long the ordered positions take, in minutes. */
export function durationOf(
  positions: readonly BookingPosition[],
  units: readonly { id: number; value: string }[],
): number {
  return positions.reduce((sum, { menu, quantity }) => {
    if (!menu?.durationBooking) return sum
    const unit = units.find(({ id }) => id === Number(menu.durationUnitId))
    return sum + Number(menu.durationAmount ?? 0) * quantity * (minutesIn[unit?.value ?? ''] ?? 1)
  }, 0)
}

export const endAfter = (start: string, minutes: number) => later(start, minutes || 60, 'minute')
