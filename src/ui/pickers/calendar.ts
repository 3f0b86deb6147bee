import dayjs, { type Dayjs } from 'dayjs'
import { localClock, serverDay } from '@/core/format/utc'

interface CalendarDay {
  /** "YYYY-MM-DD" */
  dateText: string
  dayNum: number
  anotherMonth: boolean
  isToday: boolean
  inPeriod: boolean
  fromPeriodDay: boolean
  toPeriodDay: boolean
  isSelected: boolean
  isDisabled: boolean
}

/** A limit as a day's text, or as a date value. */
export type DayLimit = string | Dayjs | Date | undefined

interface CalendarChoice {
  selectedDate: string
  from: string
  to: string
  minDate?: DayLimit
  maxDate?: DayLimit
}

export const today = () => localClock().format(serverDay)

export function dayText(limit: DayLimit): string {
  if (!limit) return ''
  if (typeof limit === 'string') return limit.slice(0, 10)
  // A moment's day is that of the display zone, as today is.
  return (limit instanceof Date ? localClock(limit.getTime()) : limit).format(serverDay)
}

export function isWithin(day: string, minDate: DayLimit, maxDate: DayLimit): boolean {
  const [min, max] = [dayText(minDate), dayText(maxDate)]
  return (!min || day >= min) && (!max || day <= max)
}

/**
 * "050327" and "5.3.27" are 5 March 2027, "12.7.85" is in 1985, "5.3" is the 5 March that is near:
 * around New Year that may be another year's. What is no day reads as none. Copied dates of the server
 * count as well.
 */
export function readDay(text: string, maxDate?: DayLimit): string | undefined {
  const [, ...iso] = /^\s*(\d{4})-(\d\d)-(\d\d)\s*$/.exec(text) ?? []
  const [, ...parts] =
    /^\s*(\d{1,2})[^\d]+(\d{1,2})(?:[^\d]+(\d{4}|\d{2})?)?\s*$/.exec(text) ??
    /^\s*(\d{2})(\d{2})(\d{4}|\d{2})?\s*$/.exec(text) ??
    []
  const thisYear = Number(today().slice(0, 4))
  const [day, month, year] = iso.length ? iso.reverse() : parts
  if (!day || !month) return undefined
  const dayIn = (year: number) => `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  const full = year ? fullYear(year, thisYear) : nearYear(dayIn, thisYear, maxDate)
  const read = dayIn(full)
  // 31.02 would count on into March.
  return full >= 1000 && dayjs.utc(read).format(serverDay) === read ? read : undefined
}

function fullYear(year: string, thisYear: number): number {
  // Two digits are a birthday, unless they lie within the next years.
  const century = Number(year) > (thisYear % 100) + 10 ? 1900 : 2000
  return year.length === 2 ? century + Number(year) : Number(year)
}

/** Another year is meant only half a year off: a slip to tomorrow's date must not book into last year. */
function nearYear(dayIn: (year: number) => string, thisYear: number, maxDate: DayLimit): number {
  const [from, to] = [-6, 6].map((months) => localClock().add(months, 'month').format(serverDay))
  const isAllowed = (year: number) => isWithin(dayIn(year), undefined, maxDate)
  if (dayIn(thisYear) < from! && isAllowed(thisYear + 1)) return thisYear + 1
  return dayIn(thisYear) > to! && !isAllowed(thisYear) ? thisYear - 1 : thisYear
}

/** Six weeks from the first day of the week that holds the month's first day. */
export function monthGrid(month: Dayjs, choice: CalendarChoice): CalendarDay[] {
  const first = month.startOf('month').startOf('week')
  const now = today()
  const hasPeriod = Boolean(choice.from && choice.to)
  return Array.from({ length: 42 }, (_, index) => {
    const day = first.add(index, 'day')
    // Texts of days order like the days themselves.
    const dateText = day.format(serverDay)
    return {
      dateText,
      dayNum: day.date(),
      anotherMonth: !day.isSame(month, 'month'),
      isToday: dateText === now,
      inPeriod: hasPeriod && dateText > choice.from && dateText < choice.to,
      fromPeriodDay: hasPeriod && dateText === choice.from,
      toPeriodDay: hasPeriod && dateText === choice.to,
      isSelected: dateText === choice.selectedDate,
      isDisabled: !isWithin(dateText, choice.minDate, choice.maxDate),
    }
  })
}

/** Two letters each, from the first day of the locale's week. */
export function weekdayNames(): string[] {
  const first = dayjs.utc().startOf('week')
  return Array.from({ length: 7 }, (_, index) => first.add(index, 'day').format('dd'))
}

export function monthNames(): string[] {
  return Array.from({ length: 12 }, (_, month) =>
    dayjs.utc().startOf('year').month(month).format('MMMM'),
  )
}
