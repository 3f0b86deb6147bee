import dayjs from 'dayjs'
import { localToUtc, momentOf, serverDay, serverTime, utcToLocal } from '@/core/format/utc'
import type { WorkDay } from '@/domain/cafe/records'
import { timeOn, workDateOf } from '@/domain/cafe/workHours'
import type { Booking, BookingPosition } from '@/domain/terminal/bookings/bookings'

/** UTC, as the booking holds them; an emptied field leaves "". */
type Times = Pick<Booking, 'reservationDate' | 'beginDate' | 'endDate'>

const dayLong = 24 * 60 * 60_000

export const dayOf = (time: string) => utcToLocal(time, serverDay)
export const clockOf = (time: string) => utcToLocal(time, 'HH:mm')

const later = (time: string, minutes: number) =>
  dayjs.utc(momentOf(time)).add(minutes, 'minute').format(serverTime)

const dayAfter = (day: string, days: number) => dayjs.utc(day).add(days, 'day').format(serverDay)

/** The first moment after the start at which the cafe's clocks show this: perhaps past midnight. */
function nextAt(start: string, clock: string): string {
  const sameDay = localToUtc(`${dayOf(start)} ${clock}`)
  if (momentOf(sameDay) > momentOf(start)) return sameDay
  return localToUtc(`${dayAfter(dayOf(start), 1)} ${clock}`)
}

/** The same times of day on a date that somebody has chosen. */
export function movedTo(day: string, { reservationDate, beginDate, endDate }: Times): Times {
  const start = localToUtc(`${day} ${clockOf(reservationDate)}`)
  const nights = dayjs.utc(dayOf(endDate)).diff(dayjs.utc(dayOf(reservationDate)), 'day')
  return {
    reservationDate: start,
    beginDate: beginDate && start,
    endDate: endDate && localToUtc(`${dayAfter(day, nights)} ${clockOf(endDate)}`),
  }
}

/**
 * Another start takes the end with it. It stays in the working day in which the booking stands: half
 * past midnight belongs to the evening before, and goes back to it.
 */
export function startingAt(clock: string, times: Times, week: readonly WorkDay[] = []): Times {
  if (!clock) return { ...times, beginDate: '' }
  const { reservationDate, endDate } = times
  const former = momentOf(reservationDate)
  const moment = timeOn(week, workDateOf(week, former), clock, former)
  const start = dayjs.utc(moment).format(serverTime)
  const lasts = momentOf(endDate) - former
  // A room that is taken for days keeps its last one.
  const keepsEnd = lasts >= dayLong && momentOf(endDate) > moment
  return {
    reservationDate: start,
    beginDate: start,
    endDate: endDate && !keepsEnd ? later(start, lasts / 60_000) : endDate,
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

/** In minutes; NaN while a time is missing. */
const lengthOf = ({ reservationDate, endDate }: Times) =>
  (momentOf(endDate) - momentOf(reservationDate)) / 60_000

/**
 * How long a booking lasts while positions are ordered with it: as long as they take, or an hour.
 * What somebody has entered by hand they may lengthen, never shorten.
 */
export function lengthKeeper(ordered: number) {
  let given = ordered || 60
  let own: number | undefined
  const keep = (times: Times) => void (own = lengthOf(times) || undefined)
  return {
    /** An end was entered by hand. */
    keep,
    endFor(times: Times, ordered: number): string {
      // A stored end, or one that another till has set, was somebody's wish, too.
      if (lengthOf(times) !== given) keep(times)
      given = Math.max(own ?? 0, ordered) || 60
      return later(times.reservationDate, given)
    },
  }
}
