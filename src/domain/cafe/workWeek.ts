import dayjs from 'dayjs'
import { clockToLocal, clockToUtc } from '@/core/format/utc'
import { isKnownZone, zoneOffset } from '@/core/format/zone'
import { serverNow } from '@/core/http/serverClock'
import type { WorkDay } from './records'

/**
 * The work day of a date, "YYYY-MM-DD". The server names its days in Russian, whatever the user's
 * language, and begins its week where it likes; days with other names are counted from Monday.
 */
export function workDayOn(week: readonly WorkDay[], date: string): WorkDay | undefined {
  const day = dayjs(date).locale('ru')
  const name = day.format('dddd')
  return (
    week.find(({ dayWeek }) => dayWeek?.trim().toLowerCase() === name) ?? week[(day.day() + 6) % 7]
  )
}

/**
 * A work day as it is edited: times are the cafe's own, "" where none is given. What a day off or a
 * day without a break has no use for stays at hand: the tick may come back.
 */
export interface WorkDayForm {
  id: number
  dayWeek: string
  isWorking: boolean
  open: string
  close: string
  hasBreak: boolean
  breakStart: string
  breakEnd: string
  isTwentyFour: boolean
}

export function workDayForm(day: WorkDay): WorkDayForm {
  const isWorking = !day.isRestDay
  const isPaused = Boolean(isWorking && day.breakStart && day.breakEnd)
  return {
    id: day.id,
    dayWeek: day.dayWeek,
    isWorking,
    open: isWorking ? clockToLocal(day.open) : '',
    close: isWorking ? clockToLocal(day.close) : '',
    hasBreak: isPaused,
    breakStart: isPaused ? clockToLocal(day.breakStart) : '',
    breakEnd: isPaused ? clockToLocal(day.breakEnd) : '',
    isTwentyFour: isWorking && Boolean(day.isTwentyFour),
  }
}

export const hasBreak = (day: WorkDayForm) => day.isWorking && day.hasBreak

export function workDayBody(day: WorkDayForm): WorkDay {
  return {
    id: day.id,
    dayWeek: day.dayWeek,
    open: day.isWorking ? clockToUtc(day.open) : '00:00',
    close: day.isWorking ? clockToUtc(day.close) : '00:00',
    breakStart: hasBreak(day) ? clockToUtc(day.breakStart) : null,
    breakEnd: hasBreak(day) ? clockToUtc(day.breakEnd) : null,
    isRestDay: day.isWorking ? 0 : 1,
    isTwentyFour: day.isWorking && day.isTwentyFour ? 1 : 0,
  }
}

/** Moves a time of day in UTC so that the clocks of another zone show what those of the former did. */
export function clockShift(former: string, zone: string): (clock: string) => string {
  const now = serverNow()
  const isKnown = [former, zone].every(isKnownZone)
  const by = isKnown ? zoneOffset(now, former) - zoneOffset(now, zone) : 0
  return (clock) => clock && dayjs.utc(`2000-01-01 ${clock}`).add(by).format('HH:mm')
}

/**
 * The server keeps opening hours in UTC, so another zone would move them: a cafe that opens at ten
 * goes on doing so.
 */
export function weekInZone(week: readonly WorkDay[], former: string, zone: string): WorkDay[] {
  const shift = clockShift(former, zone)
  return week.map((day) => ({
    ...day,
    ...(!day.isRestDay && { open: shift(day.open), close: shift(day.close) }),
    breakStart: day.breakStart && shift(day.breakStart),
    breakEnd: day.breakEnd && shift(day.breakEnd),
  }))
}

/** A day that works again begins with the hours of another one, and a round-the-clock day needs some. */
export function changeWorkDay(
  day: WorkDayForm,
  changes: Partial<WorkDayForm>,
  week: readonly WorkDayForm[] = [],
): WorkDayForm {
  const changed = { ...day, ...changes }
  const like = week.find(({ isWorking, open, close }) => isWorking && open && close)
  if (changes.isWorking && !changed.open && !changed.close && like) {
    Object.assign(changed, { open: like.open, close: like.close })
  }
  if (changes.isTwentyFour) {
    changed.open ||= '00:00'
    changed.close ||= '23:59'
  }
  return changed
}

/** A cafe may close after midnight, so only equal times are wrong. */
export function isValidWorkDay(day: WorkDayForm): boolean {
  const isPeriod = (from: string, to: string) => from !== '' && to !== '' && from !== to
  return (
    (!day.isWorking || isPeriod(day.open, day.close)) &&
    (!hasBreak(day) || isPeriod(day.breakStart, day.breakEnd))
  )
}
