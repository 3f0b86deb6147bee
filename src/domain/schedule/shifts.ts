import dayjs from 'dayjs'
import { localToUtc, momentOf, serverDay, serverTime, utcToLocal } from '@/core/format/utc'
import { sameValue } from '@/core/values'
import type { ScheduleShift } from './records'

/** A shift as it is typed; times are the cafe's own. */
export interface NewShift {
  date: string
  from: string
  to: string
  userId: number | null
  departmentId: number | null
}

/** The day on which a shift begins in the cafe. */
export const dayOf = ({ startShift }: ScheduleShift) => utcToLocal(startShift, serverDay)

const wholeDay = 86_400_000

/** Equal ends stand for a whole day. */
export function spanOf({ startShift, endShift }: ScheduleShift) {
  const [start, end] = [momentOf(startShift), momentOf(endShift)]
  return { start, end: end > start ? end : end + wholeDay }
}

/** Whether two shifts share time, a night that ends in the other's morning included. */
function cross(a: ScheduleShift, b: ScheduleShift): boolean {
  const [one, other] = [spanOf(a), spanOf(b)]
  return one.start < other.end && other.start < one.end
}

/** What keeps a person from working a shift: one a day, and none while another one lasts. */
export function conflictOf(
  shift: ScheduleShift,
  plan: readonly ScheduleShift[],
): 'isTaken' | 'isCrossed' | undefined {
  const others = plan.filter(
    (one) =>
      sameValue(one.userId, shift.userId) &&
      !(shift.scheduleId && sameValue(one.scheduleId, shift.scheduleId)),
  )
  if (others.some((one) => dayOf(one) === dayOf(shift))) return 'isTaken'
  return others.some((one) => cross(one, shift)) ? 'isCrossed' : undefined
}

const later = (local: string, days: number, format = serverTime) =>
  dayjs.utc(local).add(days, 'day').format(format)

/** An end that isn't after the start belongs to the next day; equal times are a whole one. */
const endAfter = (start: string, end: string) => (end > start ? end : later(end, 1))

/** What the server is told of a new shift; it knows repetitions that no screen offers. */
export function newShift({ date, from, to, userId, departmentId }: NewShift) {
  const start = `${date} ${from}:00`
  return {
    userId: Number(userId),
    scheduleId: 0,
    startShift: localToUtc(start),
    endShift: localToUtc(endAfter(start, `${date} ${to}:00`)),
    departmentId,
    productionArea: departmentId,
    repeatDays: 30,
    repeatHolyDays: 2,
    repeatWorkDays: 2,
    repeatDayWeeks: Array.from({ length: 7 }, () => false),
  } satisfies ScheduleShift & Record<string, unknown>
}

/** The shift on another day, at the same times by the cafe's clocks. */
export function movedTo<T extends ScheduleShift>(shift: T, date: string): T {
  const start = utcToLocal(shift.startShift)
  const days = dayjs.utc(date).diff(dayjs.utc(start.slice(0, serverDay.length)), 'day')
  const newStart = later(start, days)
  const newEnd = endAfter(newStart, later(utcToLocal(shift.endShift), days))
  const format = 'YYYY-MM-DD HH:mm'
  return {
    ...shift,
    startShift: localToUtc(newStart, format),
    endShift: localToUtc(newEnd, format),
  }
}

/**
 * What keeps a shift from going to another day of the plan as others have left it meanwhile; `shown`
 * is the shift as it stood when it was dragged.
 */
export function hindranceTo(
  plan: readonly ScheduleShift[],
  shown: ScheduleShift,
  date: string,
): 'isGone' | 'isMoved' | ReturnType<typeof conflictOf> {
  const now = plan.find(({ scheduleId }) => sameValue(scheduleId, shown.scheduleId))
  if (!now) return 'isGone'
  if (![dayOf(shown), date].includes(dayOf(now))) return 'isMoved'
  return conflictOf(movedTo(now, date), plan)
}
