/*
 * Turns a stored weekday into lines for display, passing each clock time through clockToLocal.
 */
import { clockToLocal } from '@/core/format/utc'
import { useMessages } from '@/core/i18n/messages'
import type { WorkDay } from '@/domain/cafe/records'
import { cafeSettingsMessages } from '../messages'

/** What the profile says of one day of the week: pairs of a label and its hours. */
export function workDayLines(day: WorkDay): [label: string, hours: string][] {
  const { t } = useMessages(cafeSettingsMessages)
  // A rest day wins over isTwentyFour and drops hours and break. Only the number 1 counts as set:
  // true falls through to the usual hours.
  if (day.isRestDay === 1) return [[day.dayWeek, t('workTimeRestDay')]]

  const hours = range(day.open, day.close)
  const lines: [string, string][] =
    day.isTwentyFour === 1
      ? [
          [day.dayWeek, t('workTimeTwentyFour')],
          ['', hours],
        ]
      : [[day.dayWeek, hours]]
  // A break with only one of its ends gives no line.
  if (day.breakStart && day.breakEnd) {
    lines.push([t('workTimeBreak'), range(day.breakStart, day.breakEnd)])
  }
  return lines
}

const range = (from: string, to: string) => `${clockToLocal(from)} - ${clockToLocal(to)}`
