import { afterEach, expect, it } from 'vitest'
import { displayZone } from '@/core/format/zone'
import type { WorkDay } from './records'
import { endOfWorkDay, hoursOn, timeOn, workDateOf } from './workHours'

const utc = (text: string) => Date.parse(`${text.replace(' ', 'T')}Z`)
const text = (moment: number) => new Date(moment).toISOString().slice(0, 16).replace('T', ' ')

/** Every day alike, but a round-the-clock Friday and Saturday, and a Sunday off. */
function weekOf(open: string, close: string): WorkDay[] {
  const day = { dayWeek: '', open, close, breakStart: null, breakEnd: null, isRestDay: 0 } as const
  return Array.from({ length: 7 }, (_, id) => ({
    ...day,
    id,
    isTwentyFour: id === 4 || id === 5 ? 1 : 0,
    ...(id === 6 && { open: '00:00', close: '00:00', isRestDay: 1 }),
  }))
}
/** 18:00 to 05:00 in Moscow. */
const late = weekOf('15:00', '02:00')

afterEach(() => void (displayZone.value = 'Europe/Moscow'))

it.each([
  // The cafe's clock shows 10:00 to 22:00, whatever day it is in UTC.
  ['Europe/Moscow', '07:00', '19:00', '2027-03-03', '2027-03-03 07:00', '2027-03-03 19:00'],
  ['Asia/Vladivostok', '00:00', '12:00', '2027-03-03', '2027-03-03 00:00', '2027-03-03 12:00'],
  ['Asia/Kamchatka', '22:00', '10:00', '2027-03-03', '2027-03-02 22:00', '2027-03-03 10:00'],
  ['America/New_York', '15:00', '03:00', '2027-03-03', '2027-03-03 15:00', '2027-03-04 03:00'],
  ['Europe/Moscow', '15:00', '02:00', '2027-03-03', '2027-03-03 15:00', '2027-03-04 02:00'],
  // Round the clock: from Thursday's closing at five, or from midnight, to six, and on to six.
  ['Europe/Moscow', '15:00', '02:00', '2027-03-05', '2027-03-05 02:00', '2027-03-06 03:00'],
  ['Europe/Moscow', '07:00', '19:00', '2027-03-05', '2027-03-04 21:00', '2027-03-06 03:00'],
  ['Europe/Moscow', '15:00', '02:00', '2027-03-06', '2027-03-06 03:00', '2027-03-07 03:00'],
  ['Europe/Moscow', '15:00', '02:00', '2027-03-07', '2027-03-07 00:00', '2027-03-07 00:00'],
  // On 2027-03-28 the clocks of Berlin go from 2 to 3.
  ['Europe/Berlin', '17:00', '04:00', '2027-03-27', '2027-03-27 05:00', '2027-03-28 04:00'],
])('in %s, open %s–%s UTC, %s lasts from %s to %s', (zone, open, close, date, opening, closing) => {
  displayZone.value = zone
  const hours = hoursOn(weekOf(open, close), date)!
  expect([text(hours.opening), text(hours.closing)]).toEqual([opening, closing])
})

it('has no hours without a work week', () => {
  expect(hoursOn([], '2027-03-03')).toBeUndefined()
})

it.each([
  ['2027-03-03 23:30', '2027-03-03'],
  // 04:59 and 05:00 in Moscow
  ['2027-03-04 01:59', '2027-03-03'],
  ['2027-03-04 02:00', '2027-03-04'],
  // Half past midnight, between two days that never close
  ['2027-03-05 21:30', '2027-03-05'],
  ['2027-03-06 03:00', '2027-03-06'],
])('%s UTC is worked under %s', (moment, date) => {
  expect(workDateOf(late, utc(moment))).toBe(date)
})

it.each([
  ['20:20', '2027-03-10 17:20'],
  ['01:20', '2027-03-10 22:20'],
  // At noon the cafe is closed.
  ['12:00', '2027-03-10 09:00'],
])('%s on a working day is %s UTC', (clock, moment) => {
  expect(text(timeOn(late, '2027-03-10', clock, 0))).toBe(moment)
})

it.each([
  // 19:00 and 01:00 on a Friday that never closes, after a Thursday that did at 22:00.
  ['2027-03-05 16:00', '2027-03-05 21:30'],
  ['2027-03-04 22:00', '2027-03-04 21:30'],
])('from %s UTC on, half past midnight is %s', (from, moment) => {
  const timed = timeOn(weekOf('07:00', '19:00'), '2027-03-05', '00:30', utc(from))
  expect(text(timed)).toBe(moment)
})

it.each([
  ['2027-03-03 20:40', '2027-03-04 05:00'],
  // Shortly before closing, or after it, there is an hour left.
  ['2027-03-04 01:50', '2027-03-04 05:50'],
  ['2027-03-07 02:50', '2027-03-07 06:50'],
])('a pass given at %s UTC ends at %s by the clocks of the cafe', (now, end) => {
  expect(endOfWorkDay(late, utc(now)).format('YYYY-MM-DD HH:mm')).toBe(end)
})
