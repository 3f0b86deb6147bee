import dayjs from 'dayjs'
import {
  localClock,
  localToUtc,
  momentOf,
  serverDay,
  serverTime,
  utcToLocal,
} from '@/core/format/utc'
import type { WorkDay } from '@/domain/cafe/records'
import type { Booking, BookingPosition } from '@/domain/terminal/bookings'
import { hoursOn, isWithin, workDateOf, type WorkHours } from '../calendar/workHours'

/** UTC, as the booking holds them; an emptied field leaves "". */
type Times = Pick<Booking, 'reservationDate' | 'beginDate' | 'endDate'>

const hour = 60 * 60_000
const dayLong = 24 * hour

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

/** The hours that people mean by "tonight". */
function presentHours(week: readonly WorkDay[], now: number): WorkHours | undefined {
  const hours = hoursOn(week, workDateOf(week, now))
  if (!hours || hours.closing - hours.opening < dayLong - hour) return hours
  // Where nobody ever closes, the night ends in the morning all the same.
  const day = localClock(now - 6 * hour).format(serverDay)
  const morning = momentOf(localToUtc(`${day} 06:00`))
  return { opening: morning, closing: morning + dayLong }
}

/**
 * A moment of a typed date and time of day. Who books "today at 00:30" in the evening means the
 * coming night, which belongs to the next date; that of the last one has long been over.
 */
function meant(day: string, clock: string, week: readonly WorkDay[], now: number): string {
  const typed = localToUtc(`${day} ${clock}`)
  const nextNight = localToUtc(`${dayAfter(day, 1)} ${clock}`)
  if (momentOf(typed) >= now || momentOf(nextNight) < now) return typed
  const hours = presentHours(week, now)
  const isOver = !isWithin(momentOf(typed), hours) && isWithin(momentOf(nextNight), hours)
  return isOver ? nextNight : typed
}

/** The same times of day on another date. */
export function movedTo(
  day: string,
  { reservationDate, beginDate, endDate }: Times,
  week: readonly WorkDay[] = [],
  now = Date.now(),
): Times {
  const start = meant(day, clockOf(reservationDate), week, now)
  const nights = dayjs.utc(dayOf(endDate)).diff(dayOf(reservationDate), 'day')
  return {
    reservationDate: start,
    beginDate: beginDate && start,
    endDate: endDate && localToUtc(`${dayAfter(dayOf(start), nights)} ${clockOf(endDate)}`),
  }
}

/** Another start takes the end with it. The day that was asked for may be the eve of the one shown. */
export function startingAt(
  clock: string,
  times: Times,
  week: readonly WorkDay[] = [],
  now = Date.now(),
  askedDay = dayOf(times.reservationDate),
): Times {
  if (!clock) return { ...times, beginDate: '' }
  const { reservationDate, endDate } = times
  const asked = meant(askedDay, clock, week, now)
  const start = momentOf(asked) < now ? meant(dayOf(reservationDate), clock, week, now) : asked
  const lasts = momentOf(endDate) - momentOf(reservationDate)
  // A room that is taken for days keeps its last one.
  const keepsEnd = lasts >= dayLong && momentOf(endDate) > momentOf(start)
  return {
    reservationDate: start,
    beginDate: start,
    endDate: endDate && !keepsEnd ? later(start, lasts / 60_000, 'minute') : endDate,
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
      return later(times.reservationDate, given, 'minute')
    },
  }
}
