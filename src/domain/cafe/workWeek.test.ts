/*
 * Checks how a stored week is looked up by date and how one of its days goes through editing:
 * workDayForm turns UTC times into the cafe's, changeWorkDay applies edits, isValidWorkDay judges
 * them and workDayBody turns the result back into UTC. The shared stored day is spread into
 * variants, and the display zone is set before each test because the expected clock times depend
 * on it.
 */
import { beforeEach, expect, test } from 'vitest'
import { setDisplayZone } from '@/core/format/zone'
import type { WorkDay } from './records'
import { changeWorkDay, isValidWorkDay, workDayBody, workDayForm, workDayOn } from './workWeek'

const stored: WorkDay = {
  id: 3,
  dayWeek: 'Среда',
  open: '22:00',
  close: '23:30',
  breakStart: null,
  breakEnd: null,
  isRestDay: 0,
  isTwentyFour: 0,
}
beforeEach(() => setDisplayZone('Europe/Moscow'))

/**
 * Monday is in lower case because the lookup ignores case.
 */
const monday = ['понедельник', 'Вторник', 'Среда', 'Четверг', 'Пятница', 'Суббота', 'Воскресенье']
test.each([
  ['begins with Monday', monday],
  ['begins with Sunday', [...monday.slice(6), ...monday.slice(0, 6)]],
  ['has names that nobody knows', monday.map((_, place) => `day ${place}`)],
])('a week that %s has the day of each date', (_, names) => {
  const week = names.map((dayWeek) => ({ ...stored, dayWeek }))
  // A Monday, the Saturday after it, and the Sunday.
  const found = ['2027-03-01', '2027-03-06', '2027-03-07'].map((date) => workDayOn(week, date))
  // Known names are found wherever the week begins; unknown ones fall back to the place counted
  // from Monday, so the list's own order is expected.
  const order = names.includes('Среда') ? monday : names
  expect(found.map((day) => day?.dayWeek)).toEqual([order[0], order[5], order[6]])
})

test("a day is edited in the cafe's time, keeps its name past midnight and is sent in UTC", () => {
  const form = workDayForm(stored)
  // Moscow is three hours ahead of UTC: 22:00 becomes 01:00 and 23:30 becomes 02:30, both past
  // midnight.
  expect([form.open, form.close, form.hasBreak]).toEqual(['01:00', '02:30', false])
  expect(workDayBody(form)).toEqual(stored)
})

test('a day off is sent without times, and has them again when it works after all', () => {
  const day = workDayForm({ ...stored, isTwentyFour: 1, breakStart: '22:30', breakEnd: '23:00' })
  const off = changeWorkDay(day, { isWorking: false })
  expect(isValidWorkDay(off)).toBe(true)
  expect(workDayBody(off)).toEqual({ ...stored, open: '00:00', close: '00:00', isRestDay: 1 })
  expect(changeWorkDay(off, { isWorking: true })).toEqual(day)
})

test('a stored day off that works from now on begins with the hours of another day', () => {
  const off = workDayForm({ ...stored, isRestDay: 1 })
  const alone = changeWorkDay(off, { isWorking: true }, [off])
  // The only day to copy from is the day off itself, whose times are empty, so none are filled in.
  expect(isValidWorkDay(alone)).toBe(false)
  expect(isValidWorkDay(changeWorkDay(alone, { isTwentyFour: true }))).toBe(true)
  const again = changeWorkDay(off, { isWorking: true }, [off, workDayForm(stored)])
  expect([again.open, again.close]).toEqual(['01:00', '02:30'])
})

test.each([
  [{ open: '10:00', close: '02:00' }, true],
  [{ open: '10:00', close: '10:00' }, false],
  [{ open: '10:00', close: '' }, false],
  [{ hasBreak: true, breakStart: '23:30', breakEnd: '00:30' }, true],
  [{ hasBreak: true, breakStart: '12:00', breakEnd: '12:00' }, false],
  [{ hasBreak: true }, false],
])('%o is valid: %s', (changes, expected) => {
  expect(isValidWorkDay(changeWorkDay(workDayForm(stored), changes))).toBe(expected)
})
