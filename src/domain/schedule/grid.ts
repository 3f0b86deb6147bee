import dayjs from 'dayjs'
import { localClock, momentOf, serverDay, utcToLocal } from '@/core/format/utc'
import { zoneOffset } from '@/core/format/zone'
import type { Period } from '@/core/router/periodFromQuery'
import type { WorkDay } from '@/domain/cafe/records'
import { workDayOn } from '@/domain/cafe/workWeek'
import type { ProductionArea, Schedule, ScheduleShift, ScheduleUser } from './records'
import { spanOf } from './shifts'

/** A column: times are the cafe's own, "" where its week tells none. */
export interface ScheduleDay {
  date: string
  open: string
  close: string
  isRestDay: boolean
}

/** A shift with its times by the cafe's clocks. */
export interface PlannedShift {
  shift: ScheduleShift
  from: string
  to: string
  seconds: number
}

export interface ScheduleRow {
  user: ScheduleUser
  /** The areas that the person belongs to. */
  departament: ProductionArea[]
  /** By the day on which they begin in the cafe. */
  shifts: ReadonlyMap<string, PlannedShift[]>
  secondsInPeriod: number
}

/** What the page shows before a period has been chosen. */
export function monthFromToday(): Period {
  const today = localClock()
  return { from: today.format(serverDay), to: today.add(1, 'month').format(serverDay) }
}

export function daysOf({ from, to }: Period, week: readonly WorkDay[]): ScheduleDay[] {
  const first = dayjs.utc(from)
  const count = dayjs.utc(to).diff(first, 'day') + 1
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const date = first.add(index, 'day').format(serverDay)
    const workDay = workDayOn(week, date)
    const clock = (time: string | undefined) => time && utcToLocal(`${date} ${time}`, 'HH:mm')
    return {
      date,
      open: clock(workDay?.open) ?? '',
      close: clock(workDay?.close) ?? '',
      isRestDay: Boolean(workDay?.isRestDay),
    }
  })
}

/** "YYYY-MM-DDTHH:mm" by the cafe's clocks. A month holds thousands: a date library takes its time. */
const clockText = (moment: number) =>
  new Date(moment + zoneOffset(moment)).toISOString().slice(0, 16)

function plannedShift(shift: ScheduleShift): PlannedShift & { date: string } {
  const { start, end } = spanOf(shift)
  const [date = '', from = ''] = clockText(start).split('T')
  const to = clockText(momentOf(shift.endShift)).slice(11)
  return { shift, date, from, to, seconds: (end - start) / 1000 }
}

export function rowsOf({ users, productionArea, shifts, period }: Schedule): ScheduleRow[] {
  const byUser = new Map(users.map(({ id }) => [id, new Map<string, PlannedShift[]>()]))
  const inOrder = shifts.toSorted((a, b) => (a.startShift < b.startShift ? -1 : 1))
  for (const planned of inOrder.map(plannedShift)) {
    const { date, shift } = planned
    const days = byUser.get(shift.userId)
    // A shift that was moved out of the period has gone from sight.
    if (!days || date < period.from || date > period.to) continue
    days.set(date, [...(days.get(date) ?? []), planned])
  }
  return users.map((user) => {
    const days = byUser.get(user.id)!
    return {
      user,
      departament: productionArea.filter(({ employees }) =>
        employees.some(({ userId }) => userId === user.id),
      ),
      shifts: days,
      secondsInPeriod: [...days.values()].flat().reduce((sum, { seconds }) => sum + seconds, 0),
    }
  })
}

/** A shift belongs to one department's row; after its person has left that one, to each of his. */
export function belongsTo(
  { departmentId }: ScheduleShift,
  { id }: ProductionArea,
  { departament }: ScheduleRow,
): boolean {
  return id === null || id === departmentId || !departament.some((one) => one.id === departmentId)
}

function minutesOf(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  return hours * 60 + minutes
}

interface BarPlace {
  /** Minutes of opening hours above the bar, since the one before it. */
  before: number
  length: number
}

/** From the first opening to the last closing: equal shifts stand at equal heights on all days. */
export function openingHours(days: readonly ScheduleDay[]) {
  const open = days.filter((day) => !day.isRestDay && day.open !== day.close)
  const opening = Math.min(...open.map((day) => minutesOf(day.open)))
  const closings = open.map((day) => minutesOf(day.close) + (day.close < day.open ? 1440 : 0))
  return { opening, hours: Math.max(0, Math.max(...closings) - opening) }
}

/**
 * Where a day's shifts lie within the opening hours. What begins before them starts at the top;
 * without opening hours a shift takes all the room.
 */
export function placeBars(
  { opening, hours }: ReturnType<typeof openingHours>,
  shifts: readonly PlannedShift[],
) {
  let end = 0
  const bars = shifts.map(({ from, seconds }): BarPlace => {
    if (!hours) return { before: 0, length: 1 }
    const before = Math.max(0, minutesOf(from) - opening - end)
    const length = Math.min(seconds / 60, hours)
    end += before + length
    return { before, length }
  })
  return { bars, after: Math.max(0, hours - end) }
}
