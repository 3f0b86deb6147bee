import dayjs from 'dayjs'
import { clockToLocal, localClock, momentAt, serverDay } from '@/core/format/utc'
import { serverNow } from '@/core/http/serverClock'
import type { WorkDay } from './records'
import { workDayOn } from './workWeek'

/** A working day from opening to closing, in milliseconds; on a day off both are the same moment. */
export interface WorkHours {
  opening: number
  closing: number
}

const dayBefore = (date: string) => dayjs.utc(date).subtract(1, 'day').format(serverDay)

/** When the cafe's own clocks show this: clock changes make days longer or shorter. */
const momentOn = (date: string, clock: string, daysLater = 0) =>
  momentAt(dayjs.utc(`${date} ${clock}`).add(daysLater, 'day'))

const isRoundTheClock = (day: WorkDay) => day.isTwentyFour === 1

/** Where nobody closes, the night ends at six in the morning all the same. */
function closingOn(week: readonly WorkDay[], date: string): number {
  const day = workDayOn(week, date)
  if (!day || isRoundTheClock(day)) return momentOn(date, '06:00', 1)
  const [open, close] = [clockToLocal(day.open), clockToLocal(day.close)]
  return momentOn(date, close, close < open ? 1 : 0)
}

/**
 * The working day of a date, "YYYY-MM-DD": it may end on the next one. The first of several days
 * round the clock begins when the day before has closed, at midnight at the earliest.
 */
export function hoursOn(week: readonly WorkDay[], date: string): WorkHours | undefined {
  const day = workDayOn(week, date)
  if (!day) return undefined
  const opening = isRoundTheClock(day)
    ? Math.max(momentOn(date, '00:00'), closingOn(week, dayBefore(date)))
    : momentOn(date, clockToLocal(day.open))
  return { opening, closing: closingOn(week, date) }
}

export const isWithin = (moment: number, hours: WorkHours | undefined) =>
  hours !== undefined && hours.opening <= moment && moment < hours.closing

/** The date under which a moment is worked: after midnight often still that of the evening. */
export function workDateOf(week: readonly WorkDay[], moment: number): string {
  const date = localClock(moment).format(serverDay)
  const before = dayBefore(date)
  const isOfEvening =
    !isWithin(moment, hoursOn(week, date)) && isWithin(moment, hoursOn(week, before))
  return isOfEvening ? before : date
}

/**
 * A time of day within a date's working day, perhaps past midnight; outside of it as written. The
 * first day round the clock has two nights: whoever reckons from the first one stays in it.
 */
export function timeOn(
  week: readonly WorkDay[],
  date: string,
  clock: string,
  from: number,
): number {
  const hours = hoursOn(week, date)
  const [sameDay, nextDay] = [momentOn(date, clock), momentOn(date, clock, 1)] as const
  const isFirstNight = isWithin(sameDay, hours) && from < momentOn(date, '06:00')
  return isWithin(nextDay, hours) && !isFirstNight ? nextDay : sameDay
}

/** What was over by then isn't of today; before the opening it is the present moment. */
export function startOfWorkDay(week: readonly WorkDay[], now = serverNow()): number {
  const date = workDateOf(week, now)
  return Math.min(now, hoursOn(week, date)?.opening ?? momentOn(date, '00:00'))
}

/** Until when somebody who comes now may stay: an hour at least. */
export function endOfWorkDay(week: readonly WorkDay[], now = serverNow()) {
  const closing = hoursOn(week, workDateOf(week, now))?.closing ?? 0
  return localClock(Math.max(closing, now + 60 * 60_000))
}
