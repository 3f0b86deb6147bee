/*
 * Runs workDayLines over one base day with a small change per case and compares labels, hours and
 * their order.
 */
import { expect, test } from 'vitest'
import { setDisplayZone } from '@/core/format/zone'
import { workDayLines } from './workDayLines'

/**
 * The hours are in UTC and expected in Moscow time, three hours ahead: 07:30 shows as 10:30, and
 * 22:00:00 as 01:00, past midnight and without its seconds.
 */
const day = {
  id: 1,
  dayWeek: 'Понедельник',
  open: '07:30',
  close: '22:00:00',
  breakStart: '10:00',
  breakEnd: '11:00',
  isRestDay: 0,
  isTwentyFour: 0,
} as const
const pause = ['Перерыв', '13:00 - 14:00']

test.each([
  ['a working day', {}, [['Понедельник', '10:30 - 01:00'], pause]],
  ['without the end of its break', { breakEnd: null }, [['Понедельник', '10:30 - 01:00']]],
  ['a rest day', { isRestDay: 1, isTwentyFour: 1 }, [['Понедельник', 'Выходной']]],
  [
    'around the clock',
    { isTwentyFour: 1 },
    [['Понедельник', 'Круглосуточно'], ['', '10:30 - 01:00'], pause],
  ],
  ['a flag that is no number', { isRestDay: true }, [['Понедельник', '10:30 - 01:00'], pause]],
])('%s', (_, change, expected) => {
  setDisplayZone('Europe/Moscow')
  expect(workDayLines({ ...day, ...change } as never)).toEqual(expected)
})
