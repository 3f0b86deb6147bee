import dayjs from 'dayjs'
import type { WorkDay } from './records'

/**
 * The work day of a date, "YYYY-MM-DD". The week begins with Monday, and its days are counted:
 * their names follow the server's language, not the user's.
 */
export function workDayOn(week: readonly WorkDay[], date: string): WorkDay | undefined {
  return week[(dayjs(date).day() + 6) % 7]
}
