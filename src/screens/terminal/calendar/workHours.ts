import dayjs from 'dayjs'
import { clockToLocal, localClock, momentAt, serverDay } from '@/core/format/utc'
import type { WorkDay } from '@/domain/cafe/records'
import { workDayOn } from '@/domain/cafe/workWeek'

/** From opening to closing, in milliseconds; on a day off both are the same moment. */
export interface WorkHours {
  opening: number
  closing: number
}

/**
 * A cafe's hours on a date, "YYYY-MM-DD", by its own clocks: they may end on the next day, and a
 * clock change makes them longer or shorter.
 */
export function hoursOn(week: readonly WorkDay[], date: string): WorkHours | undefined {
  const day = workDayOn(week, date)
  if (!day) return undefined
  const isWholeDay = Number(day.isTwentyFour) === 1
  const open = isWholeDay ? '00:00' : clockToLocal(day.open)
  const close = isWholeDay ? '24:00' : clockToLocal(day.close)
  const at = (clock: string, daysLater = 0) => {
    const [hours = 0, minutes = 0] = clock.split(':').map(Number)
    return momentAt(
      dayjs
        .utc(date)
        .add(daysLater * 24 + hours, 'hour')
        .add(minutes, 'minute'),
    )
  }
  return { opening: at(open), closing: at(close, close < open ? 1 : 0) }
}

export const isWithin = (moment: number, hours: WorkHours | undefined) =>
  hours !== undefined && hours.opening <= moment && moment < hours.closing

/** The date under which a moment is worked: after midnight often still that of the evening. */
export function workDateOf(week: readonly WorkDay[], moment: number): string {
  const local = localClock(moment)
  const date = local.format(serverDay)
  const before = local.subtract(1, 'day').format(serverDay)
  const isOfEvening =
    !isWithin(moment, hoursOn(week, date)) && isWithin(moment, hoursOn(week, before))
  return isOfEvening ? before : date
}

/** The present time of day within a date's hours; while the cafe is closed then, its opening. */
export function presentTimeOn(week: readonly WorkDay[], date: string, now: number): number {
  const clock = localClock(now)
  const sinceMidnight = clock.diff(clock.startOf('day'), 'minute')
  const [sameDay, nextDay] = [0, 1].map((days) =>
    momentAt(dayjs.utc(date).add(days, 'day').add(sinceMidnight, 'minute')),
  )
  const hours = hoursOn(week, date)
  if (!hours || hours.opening === hours.closing) return sameDay!
  return [sameDay!, nextDay!].find((moment) => isWithin(moment, hours)) ?? hours.opening
}
